// The lists that say which pictures there are; resources/pictures/README.md describes them.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "Canvas.h"

namespace art {

/// One picture: a line of a list after its braces were expanded.
struct Row {
    std::string name;  // with extension
    std::string kind;
    int width = 0, height = 0;
    std::string label;
    std::map<std::string, std::string> hints;
    int index = 0, count = 1;  // place in its series
    std::string source;        // the line itself, to see whether it changed

    std::string hint(const std::string& key, const std::string& otherwise = "") const;
    double number(const std::string& key, double otherwise = 0) const;
    Colour colour(const std::string& key, Colour otherwise) const;
    bool has(const std::string& key) const { return hints.count(key) != 0; }
};

/// A picture of its own, or several packed into one sheet.
struct Job {
    std::string folder;
    std::string sheet;  // empty: the only row is a picture file
    std::vector<Row> rows;
};

/// Adds the jobs of one list; throws a text with file and line when it is wrong.
void readList(const std::string& file, std::vector<Job>& jobs);

/// Adds the pictures that the game tables ask for (name, kind, label, hints; separated by tabs) and no list holds. How
/// they look say the lines "for" and "given" of the lists.
void readNames(const std::string& file, std::vector<Job>& jobs);

/// Draws one row; throws when nobody draws its kind.
void draw(Canvas& canvas, const Row& row);

}  // namespace art
