/*
 * Answers HTTP requests with a JSON configuration, word lists and a page of text. Answer takes the
 * path from the request line and the place from the Host header, then tries the known addresses in
 * turn. Configuration tells clients where to fetch the lists, using the same AddressOfList by
 * which Answer recognizes them. MaintenanceMessage reads the same Config.json for another caller.
 */
#include "server/WebPages.h"

#include <charconv>
#include <filesystem>

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Log.h"
#include "engine/object/Guard.h"
#include "server/JsonFiles.h"

namespace server {

using namespace engine;

namespace {

// Each name is at once a part of the address, the file name and the key in the configuration.
constexpr const char* LISTS[] = {"leet", "black", "white"};
constexpr std::string_view PAGES_FOR_PLAYERS[] = {"/privacy", "/terms-and-conditions", "/forget-password"};

// Returns the value of a header such as "Host: example.org:9933".
std::string_view Header(std::string_view p_request, std::string_view p_name) {
    // Only the line is converted to lower case, so p_name must be given in lower case. The first
    // match wins.
    for (const std::string_view line : Split(p_request, "\r\n"))
        if (line.size() > p_name.size() && ToLower(line.substr(0, p_name.size())) == p_name && line[p_name.size()] == ':') {
            const std::string_view value = line.substr(p_name.size() + 1);
            // If the value is blank, find_first_not_of returns npos, with which substr would
            // throw; the size gives an empty text instead.
            return value.substr(std::min(value.find_first_not_of(' '), value.size()));
        }
    return "";
}

std::string AddressOfList(const std::string& p_name) { return Text("/bwf/", p_name, ".txt"); }

// The size of the string is in bytes, as Content-Length requires, and not in characters.
std::string Page(const char* p_status, const char* p_type, const std::string& p_content) {
    return Text("HTTP/1.1 ", p_status, "\r\nContent-Type: ", p_type, "; charset=utf-8\r\nContent-Length: ", p_content.size(),
                "\r\nConnection: close\r\n\r\n", p_content);
}

}  // namespace

std::string WebPages::Answer(std::string_view p_request, bool p_isEncrypted, int p_port) const {
    const auto words = Split(p_request.substr(0, p_request.find("\r\n")), " ");
    // The query is cut off. A request line without a second word gives an empty path, which ends
    // in the 404 below.
    const std::string_view path = words.size() > 1 ? words[1].substr(0, words[1].find('?')) : "";
    const Place place = PlaceAskedAt(Header(p_request, "host"), p_isEncrypted, p_port);
    try {
        if (path == "/config/") return Page("200 OK", "application/json", Configuration(place));
        // The path is only compared with known addresses and never becomes part of a file name. A
        // list without a file is not found.
        for (const char* list : LISTS)
            if (path == AddressOfList(list) && Files::Exists(FileOfList(list))) return Page("200 OK", "text/plain", Files::Read(FileOfList(list)));
        for (const std::string_view page : PAGES_FOR_PLAYERS)
            if (path == page) return Page("200 OK", "text/html", Files::Read("assets/Texts/GoodToKnow.html"));
    } catch (const std::exception& error) {
        // The details go to the log, and the client gets a general text.
        WriteLog(LogLevel::ERROR, error.what());
        return Page("500 Internal Server Error", "text/plain", "The server cannot read its own files.");
    }
    return Page("404 Not Found", "text/plain", "There is nothing here.");
}

// Parses a Host header such as "example.org:9961". The port may differ from the server's own, since a router can forward another one. The default
// port of the protocol is omitted in the header.
WebPages::Place WebPages::PlaceAskedAt(std::string_view p_host, bool p_isEncrypted, int p_port) {
    constexpr int HTTPS = 443;
    // This port remains if the header has none, or none that from_chars can read, since it leaves
    // its target unchanged on failure.
    Place place{std::string(p_host), p_isEncrypted ? HTTPS : p_port, p_isEncrypted};
    const auto colon = p_host.rfind(':');
    // The colons in "[::1]" belong to the address. In "[::1]:9933", the last one precedes the
    // port.
    if (colon == p_host.npos || p_host.ends_with(']')) return place;
    place.host.resize(colon);
    std::from_chars(p_host.data() + colon + 1, p_host.data() + p_host.size(), place.port);
    return place;
}

std::string WebPages::Configuration(const Place& p_place) const {
    Table configuration = ReadOptionalFile(folder + "/Config.json");
    // Entries in Config.json take precedence; this one only fills a gap, with the place by which
    // the client has reached the server.
    if (!configuration.Has("connect")) configuration["connect"] = Table{{"host", p_place.host}, {"port", p_place.port}, {"zone", "Default"}};
    Table lists;
    for (const std::string list : LISTS) {
        if (!Files::Exists(FileOfList(list))) continue;
        const auto written = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(FileOfList(list))).time_since_epoch();
        // The time of the last write serves as the version, in minutes so that it fits into an
        // int: 1,700,000,000 seconds become 28,333,333.
        lists[list + "_ver"] = static_cast<int>(std::chrono::duration_cast<std::chrono::minutes>(written).count());
        lists[list] = Text(p_place.isEncrypted ? "https://" : "http://", p_place.host, ":", p_place.port, AddressOfList(list));
    }
    // A "bwf" entry in Config.json replaces all of the lists found here, not single ones.
    if (lists.size() > 0 && !configuration.Has("bwf")) configuration["bwf"] = lists;
    return ToJson(configuration);
}

// An empty result means that there is no maintenance, so a message without server_off has no
// effect.
std::string WebPages::MaintenanceMessage() const {
    std::string reason;
    Guard("Config.json", [&] {
        const Table configuration = ReadOptionalFile(folder + "/Config.json");
        const std::string usual = "Server is currently down for maintenance. Please try again later.";
        if (configuration.Get("server_off", false)) reason = configuration.Get("server_off_message", usual);
    });
    return reason;
}

std::string WebPages::FileOfList(const std::string& p_name) const { return Text(folder, "/words/", p_name, ".txt"); }

}  // namespace server
