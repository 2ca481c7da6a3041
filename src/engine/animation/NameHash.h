#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// The hash of a parameter's or state's name. Literals are hashed at compile time:
//     static constexpr NameHash INPUT_POWER = "inputPower";
//     animator->SetFloat(INPUT_POWER, power);
class NameHash {
public:
    constexpr NameHash(std::string_view p_name) {
        std::uint32_t hash = 2166136261u;
        for (const char character : p_name) hash = (hash ^ static_cast<unsigned char>(character)) * 16777619u;
        number = static_cast<std::int32_t>(hash);
    }
    constexpr NameHash(const char* p_name) : NameHash(std::string_view(p_name)) {}
    NameHash(const std::string& p_name) : NameHash(std::string_view(p_name)) {}
    constexpr explicit NameHash(std::int32_t p_number) : number(p_number) {}

    constexpr std::int32_t value() const { return number; }
    constexpr bool operator==(const NameHash&) const = default;

private:
    std::int32_t number = 0;
};

}  // namespace engine
