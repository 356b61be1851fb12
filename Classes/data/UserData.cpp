/*
 * Keeps small values in one XML document in memory and writes the whole document to its file after
 * each change. Setters turn a value into text, find or make its element, set the attribute and
 * save; getters read the memory only. On the way to disk the document is printed and scrambled; on
 * the way back it is unscrambled, its number names are made readable, it is parsed, and the names
 * are restored. loadDocument and saveDocument offer the same path for other documents.
 */
#include "data/UserData.h"

#include <cctype>
#include <cstdlib>
#include <memory>

#include "base/Format.h"
#include "base/GameSettings.h"
#include "base/GlobalFunction.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"

using tinyxml2::XMLDocument;
using tinyxml2::XMLElement;
using tinyxml2::XMLNode;

namespace {

constexpr const char* kFile = "mud.data";
// The attribute that holds the value at the end of a path. Files already saved use this name, so
// changing it would hide their values.
constexpr const char* kPathValue = "default_key";

std::string pathOf(const std::string& name) { return engine::Files::instance().writablePath() + name; }

// XOR with the same byte undoes itself, so this both encodes and decodes, and the length stays the
// same. Only the low byte of the setting takes part. With another key, files saved before no
// longer parse.
std::string scrambled(std::string data) {
    const char key = static_cast<char>(GameSettings::get().local_file_key);
    for (char& byte : data) byte ^= key;
    return data;
}

bool isDigit(char c) { return std::isdigit(static_cast<unsigned char>(c)); }

// Elements are named by numbers as well ("5"). The XML library writes such names but refuses to read them, so they get
// a colon in front while it parses.

std::string withReadableNames(const std::string& xml) {
    std::string text;
    text.reserve(xml.size() + 64);
    for (std::size_t i = 0; i < xml.size(); ++i) {
        // Matches the first character after "<" or "</", so <5 a="1"></5> becomes <:5 a="1"></:5>.
        // Digits inside values stay untouched, since the XML printer writes a "<" in a value as an
        // entity.
        const bool afterTag = i > 0 && (xml[i - 1] == '<' || (i > 1 && xml[i - 1] == '/' && xml[i - 2] == '<'));
        if (afterTag && isDigit(xml[i])) text += ':';
        text += xml[i];
    }
    return text;
}

void restoreNames(XMLNode* parent) {
    for (XMLElement* child = parent->FirstChildElement(); child; child = child->NextSiblingElement()) {
        const std::string name = child->Name();
        // Only a colon followed by a digit is taken off, which is what withReadableNames adds;
        // other names with a colon in front are kept.
        if (name.size() > 1 && name[0] == ':' && isDigit(name[1])) child->SetName(name.c_str() + 1);
        restoreNames(child);
    }
}

// This overload is needed: without it a const char* would convert to bool and be saved as "true".
std::string textOf(const char* value) { return value; }
std::string textOf(bool value) { return value ? "true" : "false"; }
std::string textOf(int value) { return strFormat("%d", value); }
std::string textOf(long long value) { return strFormat("%lld", value); }
// %f keeps six decimals, so 0.1234567 is stored as 0.123457.
std::string textOf(double value) { return strFormat("%f", value); }

std::unique_ptr<UserData> instance;

bool write(const std::string& name, const std::string& data) {
    const bool written = engine::Files::instance().writeSafely(pathOf(name), data.data(), data.size());
    if (!written) engine::log("UserData open file is error! tag=file_error");
    return written;
}

}  // namespace

std::string getFormatStrByZone(const std::string& key) { return GlobalFunction::getStringByZoneAndRoleId() + key; }

UserData* UserData::shareUserData() {
    if (!instance) {
        // The constructor loads the file, so the first call reads from disk.
        instance.reset(new UserData);
        engine::Director::instance().atShutdown([] { instance = nullptr; });
    }
    return instance.get();
}

// --- Values of an element ---

void UserData::setUserData(const char* element, const char* attr, const char* value) {
    // A path of one key, so the element stands at the top of the document and is shared with paths
    // that begin with the same key.
    setAttribute(_getElement({element}, true), attr, value);
    saveUserData_();
}
void UserData::setUserData(const char* element, const char* attr, bool value) {
    setUserData(element, attr, textOf(value).c_str());
}
void UserData::setUserData(const char* element, const char* attr, int value) {
    setUserData(element, attr, textOf(value).c_str());
}
void UserData::setUserData(const char* element, const char* attr, long long value) {
    setUserData(element, attr, textOf(value).c_str());
}
void UserData::setUserData(const char* element, const char* attr, float value) {
    setUserData(element, attr, double{value});
}
void UserData::setUserData(const char* element, const char* attr, double value) {
    setUserData(element, attr, textOf(value).c_str());
}

std::string UserData::strUserData(const char* element, const char* attr, const char* def) {
    const std::string text = getAttribute(doc_.FirstChildElement(element), attr);
    // A missing element, a missing attribute and a stored empty text all give the default. The
    // path version of getUserData returns a stored empty text as it is.
    return text.empty() ? def : text;
}
int UserData::intUserData(const char* element, const char* attr, int def) {
    const std::string text = strUserData(element, attr, "");
    // The default stands in only for absent or empty text. Text that isn't a number gives 0, also
    // a bool saved as "true".
    return text.empty() ? def : std::atoi(text.c_str());
}
float UserData::floatUserData(const char* element, const char* attr, float def) {
    const std::string text = strUserData(element, attr, "");
    return text.empty() ? def : std::strtof(text.c_str(), nullptr);
}
long long UserData::longlongUserData(const char* element, const char* attr, long long def) {
    const std::string text = strUserData(element, attr, "");
    return text.empty() ? def : std::atoll(text.c_str());
}

// --- Values at the end of a path ---

void UserData::setUserData(const char* value, const Keys& keys) { _setUserData(textOf(value), keys); }
void UserData::setUserData(bool value, const Keys& keys) { _setUserData(textOf(value), keys); }
void UserData::setUserData(int value, const Keys& keys) { _setUserData(textOf(value), keys); }
void UserData::setUserData(long long value, const Keys& keys) { _setUserData(textOf(value), keys); }
void UserData::setUserData(float value, const Keys& keys) { _setUserData(textOf(double{value}), keys); }
void UserData::setUserData(double value, const Keys& keys) { _setUserData(textOf(value), keys); }

void UserData::_setUserData(const std::string& value, const Keys& keys) {
    XMLElement* element = _getElement(keys, true);
    // Null only for an empty path; then nothing is stored or saved.
    if (!element) return;
    setAttribute(element, kPathValue, value.c_str());
    saveUserData_();
}

std::string UserData::getUserData(const char* def, const Keys& keys) {
    const XMLElement* element = _getElement(keys, false);
    const char* text = element ? element->Attribute(kPathValue) : nullptr;
    return text ? text : def;
}
int UserData::getUserData(int def, const Keys& keys) {
    const XMLElement* element = _getElement(keys, false);
    // Unlike intUserData, this gives the default for text that isn't a number too.
    return element ? element->IntAttribute(kPathValue, def) : def;
}
bool UserData::getUserData(bool def, const Keys& keys) {
    const XMLElement* element = _getElement(keys, false);
    return element ? element->BoolAttribute(kPathValue, def) : def;
}

// Walks down one level per key and takes the first child of that name. With {"5", "open"} it looks
// for "5" at the top and "open" inside it; with create set, it appends whatever is missing on the
// way. New elements reach the file only when the caller saves.
XMLElement* UserData::_getElement(const Keys& keys, bool create) {
    XMLNode* node = &doc_;
    for (const std::string& key : keys) {
        engine::log(create ? "_getElementByVec key %s" : "_getElement key %s", key.c_str());
        XMLNode* child = node->FirstChildElement(key.c_str());
        if (!child) {
            if (!create) return nullptr;
            child = node->InsertEndChild(doc_.NewElement(key.c_str()));
        }
        node = child;
    }
    // With no keys the node is still the document, which is no element, so the result is null.
    return node->ToElement();
}

std::string UserData::getAttribute(const XMLElement* element, const char* attr) {
    const char* text = element ? element->Attribute(attr) : nullptr;
    return text ? text : "";
}

void UserData::setAttribute(XMLElement* element, const char* attr, const char* value) {
    // The element must not be null, unlike in getAttribute, which takes a missing element as empty
    // text.
    element->SetAttribute(attr, value);
}

bool UserData::deleteUserData(const char* element, const char*) {
    XMLElement* found = doc_.FirstChildElement(element);
    if (!found) return false;
    // The document owns its elements and frees this one with all its children, so pointers into it
    // end here.
    doc_.DeleteChild(found);
    saveUserData_();
    return true;
}

void UserData::clearUserData() {
    doc_.DeleteChildren();
    saveUserData_();
}

// --- Files ---

void UserData::loadUserData_() { loadDocument(kFile, doc_); }
void UserData::saveUserData_() { saveDocument(kFile, doc_); }

bool UserData::loadDocument(const std::string& name, XMLDocument& document) {
    const std::string data = readFileData(name);
    if (data.empty()) {
        // Parsing an empty text clears what the document held and sets its error number, as a
        // damaged file does.
        document.Parse("");
        return false;
    }
    const std::string xml = withReadableNames(scrambled(data));
    // On an error the parser itself drops what it had read so far, so no half of a document
    // remains.
    if (document.Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS) {
        engine::log("UserData xml_parse error! --> next step is DeleteChildren");
        return false;
    }
    // Must follow the parsing: lookups use the plain name, so "5" would not be found while the
    // element is still called ":5".
    restoreNames(&document);
    return true;
}

bool UserData::saveDocument(const std::string& name, const XMLDocument& document) {
    tinyxml2::XMLPrinter printer;
    document.Print(&printer);
    // CStrSize counts the closing zero byte, which must stay out of the file: "<a/>" has a size of
    // 5 and gives 4 bytes.
    const std::string data = scrambled({printer.CStr(), static_cast<std::size_t>(printer.CStrSize() - 1)});
    return write(name, data);
}

std::string UserData::readFileData(const std::string& name) {
    std::vector<std::uint8_t> data;
    if (!engine::Files::instance().readRaw(pathOf(name), data)) {
        engine::log("UserData ReadFileData is error tag=file_error");
    }
    return {data.begin(), data.end()};
}

void UserData::writeFileData(const std::string& name, const std::string& data) { write(name, data); }

// Scrambles a file in place. Each call flips its state, so a second call brings back the first
// content. A missing or empty file is left alone.
void UserData::fileEncode(const std::string& name) {
    const std::string data = readFileData(name);
    if (data.empty()) {
        engine::log("fileEncode can't readFileData from file_name %s", name.c_str());
        return;
    }
    writeFileData(name, scrambled(data));
}
