#pragma once

#include <string>
#include <vector>

#include "tinyxml2.h"

/// Small values that stay on this device, in "mud.data": first visits, opened features, stored offers.
///
/// A value is an attribute of a named element, or stands at the end of a path of keys. Every change is saved at once.
class UserData {
public:
    using Keys = std::vector<std::string>;

    static UserData* shareUserData();

    void setUserData(const char* element, const char* attr, const char* value);
    void setUserData(const char* element, const char* attr, bool value);
    void setUserData(const char* element, const char* attr, int value);
    void setUserData(const char* element, const char* attr, long long value);
    void setUserData(const char* element, const char* attr, float value);
    void setUserData(const char* element, const char* attr, double value);
    std::string strUserData(const char* element, const char* attr, const char* def);
    int intUserData(const char* element, const char* attr, int def);
    float floatUserData(const char* element, const char* attr, float def);
    long long longlongUserData(const char* element, const char* attr, long long def);

    void setUserData(const char* value, const Keys& keys);
    void setUserData(bool value, const Keys& keys);
    void setUserData(int value, const Keys& keys);
    void setUserData(long long value, const Keys& keys);
    void setUserData(float value, const Keys& keys);
    void setUserData(double value, const Keys& keys);
    std::string getUserData(const char* def, const Keys& keys);
    int getUserData(int def, const Keys& keys);
    bool getUserData(bool def, const Keys& keys);

    /// Removes the whole element, whatever the attribute.
    bool deleteUserData(const char* element, const char* attr);
    void clearUserData();

    static std::string getAttribute(const tinyxml2::XMLElement* element, const char* attr);
    static void setAttribute(tinyxml2::XMLElement* element, const char* attr, const char* value);

    /// Scrambled documents in the writable folder. Loading a missing or damaged file leaves the document empty, with
    /// its error number, and gives false. After a crash while saving the file is whole, old or new.
    static bool loadDocument(const std::string& name, tinyxml2::XMLDocument& document);
    static bool saveDocument(const std::string& name, const tinyxml2::XMLDocument& document);

    /// Files in the writable folder, by name. Encoding and decoding are the same scramble.
    static std::string readFileData(const std::string& name);
    static void writeFileData(const std::string& name, const std::string& data);
    static void fileEncode(const std::string& name);
    static void fileDecode(const std::string& name) { fileEncode(name); }

private:
    UserData() { loadUserData_(); }
    void loadUserData_();
    void saveUserData_();
    void _setUserData(const std::string& value, const Keys& keys);
    /// The element at the end of the path. Null when there is none and none is to be made.
    tinyxml2::XMLElement* _getElement(const Keys& keys, bool create);

    tinyxml2::XMLDocument doc_;
};

/// The key with "zone", the role's id and a dot in front: several roles on one device keep their values apart.
std::string getFormatStrByZone(const std::string& key);
