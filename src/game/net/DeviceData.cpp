/*
 * Describes the player's device as a table of texts. Own reads the raw values from the engine, and
 * ToTable derives the commercial name, the device type and the operating system from them. What
 * cannot be recognised is passed on as it is or as "UNKNOWN", so an unfamiliar device still gives
 * a complete table.
 */
#include "game/net/DeviceData.h"

#include <cmath>
#include <map>

#include "engine/render/Screen.h"

namespace game {

// The keys must match the reported model exactly, including case and comma. Several models may
// share one name.
static const std::map<std::string_view, std::string_view> NAMES{
    {"iPhone1,1", "iPhone 1G"},
    {"iPhone1,2", "iPhone 3G"},
    {"iPhone2,1", "iPhone 3GS"},
    {"iPhone3,1", "iPhone 4"},
    {"iPhone3,2", "iPhone 4"},
    {"iPhone3,3", "iPhone 4"},
    {"iPhone4,1", "iPhone 4S"},
    {"iPhone5,1", "iPhone 5"},
    {"iPhone5,2", "iPhone 5"},
    {"iPhone5,3", "iPhone 5C"},
    {"iPhone5,4", "iPhone 5C"},
    {"iPhone6,1", "iPhone 5S"},
    {"iPhone6,2", "iPhone 5S"},
    {"iPhone7,1", "iPhone 6 Plus"},
    {"iPhone7,2", "iPhone 6"},
    {"iPod1,1", "iPod Touch 1G"},
    {"iPod2,1", "iPod Touch 2G"},
    {"iPod3,1", "iPod Touch 3G"},
    {"iPod4,1", "iPod Touch 4G"},
    {"iPod5,1", "iPod Touch 5G"},
    {"iPad1,1", "iPad 1G"},
    {"iPad2,1", "iPad 2"},
    {"iPad2,2", "iPad 2"},
    {"iPad2,3", "iPad 2"},
    {"iPad2,4", "iPad 2"},
    {"iPad2,5", "iPad Mini 1G"},
    {"iPad2,6", "iPad Mini 1G"},
    {"iPad2,7", "iPad Mini 1G"},
    {"iPad3,1", "iPad 3G"},
    {"iPad3,2", "iPad 3G"},
    {"iPad3,3", "iPad 3G"},
    {"iPad3,4", "iPad 4G"},
    {"iPad3,5", "iPad 4G"},
    {"iPad3,6", "iPad 4G"},
    {"iPad4,1", "iPad Air"},
    {"iPad4,2", "iPad Air"},
    {"iPad4,3", "iPad Air"},
    {"iPad4,4", "iPad Mini 2G"},
    {"iPad4,5", "iPad Mini 2G"},
    {"iPad4,6", "iPad Mini 2G"},
    {"iPad4,7", "iPad Mini 3"},
    {"iPad4,8", "iPad Mini 3"},
    {"iPad4,9", "iPad Mini 3"},
    {"iPad5,3", "iPad Air 2"},
    {"iPad5,4", "iPad Air 2"},
    {"Amazon Kindle Fire", "Kindle Fire (1st Gen)"},
    {"Amazon KFOT", "Kindle Fire (2nd Gen)"},
    {"Amazon KFTT", "Kindle Fire HD 7 (2nd Gen)"},
    {"Amazon KFJWI", "Kindle Fire HD 8.9 (2nd Gen)"},
    {"Amazon KFJWA", "Kindle Fire HD 8.9 (2nd Gen)"},
    {"Amazon KFSOWI", "Kindle Fire HD 7 (3rd Gen)"},
    {"Amazon KFTHWI", "Kindle Fire HDX 7 (3rd Gen)"},
    {"Amazon KFTHWA", "Kindle Fire HDX 7 (3rd Gen)"},
    {"Amazon KFAPWI", "Kindle Fire HDX 8.9 (3rd Gen)"},
    {"Amazon KFAPWA", "Kindle Fire HDX 8.9 (3rd Gen)"},
    {"Amazon KFARWI", "Fire HD 6 (4th Gen)"},
    {"Amazon KFASWI", "Fire HD 7 (4th Gen)"},
    {"Amazon KFSAWA", "Fire HDX 8.9 (4th Gen)"},
};

DeviceData DeviceData::Own() {
    const float dots = Device::dotsPerInch();
    // The diagonal in pixels divided by the density: 2048 x 1536 at 264 dots per inch gives 2560 /
    // 264, about 9.7 inches. Without a known density it is 0, which IsTablet takes as not a
    // tablet.
    return {Device::model(), Device::system(), Device::kind(),
            dots > 0 ? std::hypot(static_cast<float>(Screen::width()), static_cast<float>(Screen::height())) / dots : 0};
}

Table DeviceData::ToTable() const {
    return {{"id", ""},  // left empty, so that no device can be identified
            {"name", GetDeviceName()},
            {"model", model},
            {"type", GetDeviceType()},
            {"os", GetOperatingSystem()},
            {"osv", GetOperatingSystemVersion()}};
}

std::string DeviceData::GetDeviceName() const {
    const auto name = NAMES.find(model);
    // A model that is not in the list keeps its raw text, so new devices can still be told apart.
    return name == NAMES.end() ? model : std::string(name->second);
}

std::string_view DeviceData::GetDeviceType() const {
    switch (kind) {
        case Device::Kind::CONSOLE: return "CONSOLE";
        case Device::Kind::DESKTOP: return "PC";
        case Device::Kind::UNKNOWN: return "UNKNOWN";
        // Only handhelds need a closer look at the model and the screen.
        case Device::Kind::HANDHELD: break;
    }
    // Tested before the size, because a phone with a diagonal of more than 6 inches would
    // otherwise become a tablet.
    if (model.starts_with("iPhone")) return "MOBILE_PHONE";
    // An iPad is a tablet even if its size is unknown. Any other handheld must measure more than 6
    // inches; exactly 6 is still a phone.
    return model.starts_with("iPad") || IsTablet() ? "TABLET" : "MOBILE_PHONE";
}

std::string_view DeviceData::GetOperatingSystem() const {
    // The first word found in the system text wins. "Mac OS X 10.9" has a space inside "OS X", so
    // it is the entry "MAC" that matches it.
    static constexpr std::pair<std::string_view, std::string_view> SYSTEMS[] = {
        {"WINDOWS", "WINDOWS"}, {"OSX", "OSX"},         {"MAC", "OSX"},
        {"IOS", "IOS"},         {"IPHONE", "IOS"},      {"IPAD", "IOS"},
        {"LINUX", "LINUX"},     {"ANDROID", "ANDROID"}, {"BLACKBERRY", "BLACKBERRY"},
    };
    const std::string text = ToUpper(system);
    // Android on a model with "Amazon" in its name is reported as a system of its own.
    for (const auto& [word, name] : SYSTEMS)
        if (text.find(word) != text.npos) return name == "ANDROID" && ToUpper(model).find("AMAZON") != std::string::npos ? "FIREOS" : name;
    return "UNKNOWN";
}

std::string DeviceData::GetOperatingSystemVersion() const {
    constexpr const char* SIGNS = "0123456789.|";
    const auto begin = system.find_first_of(SIGNS);
    // Takes the first unbroken run of these signs: "Android OS 4.4.3 / API-19" gives "4.4.3". If
    // the run reaches the end of the text, the search returns npos and substr cuts the oversized
    // length down to what is left.
    return begin == system.npos ? "" : system.substr(begin, system.find_first_not_of(SIGNS, begin) - begin);
}

}  // namespace game
