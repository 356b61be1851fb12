#pragma once

#include <algorithm>
#include <vector>

/// Sorts a list of the store in place. Mailboxes are nearly always in order already, and equal mails keep their places.
struct msort {
    template <class Element, class Before>
    static void quicklysort(std::vector<Element>& list, Before before) {
        std::stable_sort(list.begin(), list.end(), before);
    }
};
