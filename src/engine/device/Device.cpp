/*
 * Answers questions about the machine from Linux system files and C library calls, afresh each
 * time, with nothing cached here. A missing file is read as an empty text, from which the callers
 * derive their fallback. Screen matters are passed on to Window.
 */
#include "engine/device/Device.h"

#include <ifaddrs.h>
#include <malloc.h>
#include <net/if.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/input/Window.h"

namespace engine {

// The content of a one-line system file; empty without the file.
static std::string ReadLine(const std::string& p_path) { return Files::Exists(p_path) ? Trim(Files::Read(p_path)) : ""; }

// The value of a line NAME="value" in a settings file.
static std::string ReadSetting(const std::string& p_path, const std::string& p_name) {
    if (!Files::Exists(p_path)) return "";
    // The newline in front lets the first line match too, and keeps NAME from being found inside
    // PRETTY_NAME.
    const std::string text = "\n" + Files::Read(p_path), start = "\n" + p_name + "=\"";
    const auto found = text.find(start);
    if (found == text.npos) return "";
    const auto from = found + start.size();
    return text.substr(from, text.find('"', from) - from);
}

Device::Kind Device::kind() {
    const std::string chassis = ReadLine("/sys/class/dmi/id/chassis_type");  // numbered by the SMBIOS standard
    if (chassis == "11" || chassis == "30") return Kind::HANDHELD;
    return Kind::DESKTOP;
}

std::string Device::model() {
    const std::string board = ReadLine("/sys/firmware/devicetree/base/model");
    // Boards with a device tree name themselves; otherwise maker and product are joined. Trim
    // leaves nothing if both are missing.
    return board.empty() ? Trim(Text(ReadLine("/sys/class/dmi/id/sys_vendor"), " ", ReadLine("/sys/class/dmi/id/product_name"))) : board;
}

std::string Device::system() {
    utsname names = {};
    uname(&names);
    const std::string distribution = ReadSetting("/etc/os-release", "PRETTY_NAME");
    return Text(names.sysname, " ", names.release, distribution.empty() ? "" : ", ", distribution);
}

float Device::dotsPerInch() { return Window::dotsPerInch(); }
void Device::KeepAwake(bool p_isAwake) { Window::KeepAwake(p_isAwake); }

// Both factors are divided by 1024 first, which gives megabytes: 4,194,304 pages of 4096 bytes are
// 4096 * 4 = 16,384.
int Device::memory() { return static_cast<int>((sysconf(_SC_PHYS_PAGES) >> 10) * (sysconf(_SC_PAGESIZE) >> 10)); }

int Device::graphicsMemory() {
    std::int64_t most = 0;
    // With an error code, a missing folder gives an empty loop and so 0, not an exception.
    std::error_code error;
    for (const auto& card : std::filesystem::directory_iterator("/sys/class/drm", error)) {
        const std::string bytes = ReadLine(card.path() / "device/mem_info_vram_total");
        // The largest card counts, and entries without this file are skipped.
        if (!bytes.empty()) most = std::max(most, FromText<std::int64_t>(bytes));
    }
    return static_cast<int>(most >> 20);
}

Device::OwnMemory Device::ownMemory() {
    const struct mallinfo2 info = mallinfo2();
    // Large blocks are mapped apart from the heap, so hblkhd is added to both numbers.
    return {info.uordblks + info.hblkhd, info.arena + info.hblkhd};
}

bool Device::isNetworkReachable() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return false;
    bool isReachable = false;
    for (const ifaddrs* one = all; one; one = one->ifa_next) {
        // An interface may have no address, so the pointer is tested first.
        const bool hasAddress = one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        isReachable = isReachable || (hasAddress && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK));
    }
    freeifaddrs(all);
    return isReachable;
}

}  // namespace engine
