#pragma once

#include <string>
#include <vector>

#include "tinyxml2.h"

/// One setting.
struct ConfigSt {
    std::string name;
    std::string value;
    std::string comment;
};

/// The settings file: music, effects, battle speed, resource version and where updates come from. It starts as a copy
/// of the resource "configFile.xml", which has to hold every setting: none is ever added.
class ConfigUtils {
public:
    /// Loads the file on the first call, so the resource paths must be set by then.
    static ConfigUtils* shareInstance();

    void initConfigFile();
    /// Null when there is no such setting; valid as long as the program runs.
    ConfigSt* getConfig(const std::string& name);
    std::string getValue(const std::string& name);
    void setValue(const std::string& name, const std::string& value);
    /// Back to the value that came with the game.
    void resetValue(const std::string& name);
    void saveConfig();
    /// "http://HOST:PORT" of updates and announcements. An "update_ip" that is only ":PORT" means the login server.
    std::string updateServer();

    /// Write a file in the writable folder whole.
    static bool saveFile(const char* text, const std::string& name);
    static bool saveFileForByteData(const unsigned char* bytes, const std::string& name, int length);

private:
    ConfigUtils() = default;

    std::vector<ConfigSt> configs_;
    tinyxml2::XMLElement* firstElement_ = nullptr;
    tinyxml2::XMLDocument doc_;
    std::string filePath_;
};
