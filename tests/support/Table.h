#pragma once

#include <filesystem>
#include <fstream>
#include <string>

#include "cipher/ResourceCipher.h"
#include "support/Stage.h"

/// A stage on which a test can put tables of its own; they win over the packed ones.
///
///     Tables tables{{"general.xml", "<t><r code='1' name='a'/></t>"}};
///     GeneralCfgUtils reader;
struct Tables : Stage {
    Tables(std::initializer_list<std::pair<const char*, const char*>> files = {}) {
        std::filesystem::create_directories(folder() + "res");
        for (const auto& [name, text] : files) {
            std::ofstream(folder() + "res/" + name) << text;
            if (resourceMark(name) != ResourceMark::Plain) resourceCipherOn = false;  // this one isn't enciphered
        }
    }
    ~Tables() { resourceCipherOn = true; }
};
