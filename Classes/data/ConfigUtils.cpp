/*
 * Loads the settings, hands them out and writes changes back. They are held twice: as the XML
 * document, which is what gets written, and as the list configs_, which answers queries; setValue
 * keeps the two in step. shareInstance creates the object and runs initConfigFile, which falls
 * back to the packaged template when the stored file is unusable. Two static helpers write other
 * files to the writable folder.
 */
#include "data/ConfigUtils.h"

#include <cstring>
#include <memory>

#include "base/GameSettings.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"

using tinyxml2::XMLElement;

namespace {

constexpr const char* kTemplate = "configFile.xml";

std::unique_ptr<ConfigUtils> instance;

std::string attribute(const XMLElement* element, const char* name) {
    const char* text = element->Attribute(name);
    return text ? text : "";
}

/// The first setting, or null.
XMLElement* parseSettings(const std::vector<std::uint8_t>& data, tinyxml2::XMLDocument& into) {
    // The element returned belongs to `into`, so it is valid only as long as that document lives
    // and isn't parsed again.
    if (into.Parse(reinterpret_cast<const char*>(data.data()), data.size()) != tinyxml2::XML_SUCCESS) return nullptr;
    return into.RootElement() ? into.RootElement()->FirstChildElement() : nullptr;
}

bool writeFile(const std::string& name, const void* data, std::size_t size) {
    engine::Files& files = engine::Files::instance();
    return files.writeSafely(files.writablePath() + name, data, size);
}

}  // namespace

ConfigUtils* ConfigUtils::shareInstance() {
    if (!instance) {
        instance.reset(new ConfigUtils);
        instance->initConfigFile();
        engine::Director::instance().atShutdown([] { instance = nullptr; });
    }
    return instance.get();
}

void ConfigUtils::initConfigFile() {
    const engine::Files& files = engine::Files::instance();
    filePath_ = files.writablePath() + "configFile0.xml";
    std::vector<std::uint8_t> stored;
    files.readRaw(filePath_, stored);
    firstElement_ = parseSettings(stored, doc_);
    if (!firstElement_) {  // missing, empty or damaged
        firstElement_ = parseSettings(files.readData(kTemplate), doc_);
        // configs_ stays empty then: getValue returns "" and setValue does nothing.
        if (!firstElement_) return engine::log("ConfigUtils: the settings can't be read: %s", doc_.ErrorStr());
        saveConfig();
    }
    for (const XMLElement* element = firstElement_; element; element = element->NextSiblingElement()) {
        configs_.push_back({attribute(element, "name"), attribute(element, "value"), attribute(element, "comment")});
    }
}

// A change made through the pointer stays in memory; setValue is what carries a value into the
// document and the file.
ConfigSt* ConfigUtils::getConfig(const std::string& name) {
    for (ConfigSt& config : configs_) {
        if (config.name == name) return &config;
    }
    return nullptr;
}

std::string ConfigUtils::getValue(const std::string& name) {
    const ConfigSt* config = getConfig(name);
    return config ? config->value : "";
}

void ConfigUtils::setValue(const std::string& name, const std::string& value) {
    ConfigSt* config = getConfig(name);
    // An unchanged value returns early, which spares a write to disk.
    if (!config || config->value == value) return;
    config->value = value;
    for (XMLElement* element = firstElement_; element; element = element->NextSiblingElement()) {
        if (attribute(element, "name") != name) continue;
        element->SetAttribute("value", value.c_str());
        saveConfig();
        return;
    }
}

void ConfigUtils::resetValue(const std::string& name) {
    // Parsed into a document of its own, because parsing into doc_ would drop the current settings
    // and leave firstElement_ dangling.
    tinyxml2::XMLDocument packaged;
    const XMLElement* element = parseSettings(engine::Files::instance().readData(kTemplate), packaged);
    while (element && attribute(element, "name") != name) element = element->NextSiblingElement();
    if (element) setValue(name, attribute(element, "value"));
}

std::string ConfigUtils::updateServer() {
    const std::string address = getValue("update_ip");
    return "http://" + (address.starts_with(':') ? GameSettings::get().login_server : "") + address;
}

void ConfigUtils::saveConfig() {
    tinyxml2::XMLPrinter printer;
    doc_.Print(&printer);
    // CStrSize counts the terminating zero, which doesn't belong in the file.
    engine::Files::instance().writeSafely(filePath_, printer.CStr(), printer.CStrSize() - 1);
}

bool ConfigUtils::saveFile(const char* text, const std::string& name) {
    // The text ends at its first zero byte; data that may contain one needs saveFileForByteData.
    const bool saved = writeFile(name, text, std::strlen(text));
    const std::string path = engine::Files::instance().writablePath() + name;
    engine::log(saved ? "save file [%s]" : "fail to save file [%s]!", path.c_str());
    return saved;
}

bool ConfigUtils::saveFileForByteData(const unsigned char* bytes, const std::string& name, int length) {
    engine::log("save file path = %s", (engine::Files::instance().writablePath() + name).c_str());
    const bool saved = writeFile(name, bytes, length);
    if (!saved) engine::log("save file error.");
    return saved;
}
