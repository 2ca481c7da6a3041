#include "game/minigames/restaurant/staff/AwardController.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/object/Register.h"

namespace game::restaurant {

REGISTER(AwardController)

static auto FindMember(auto& p_staff, const std::string& p_userName) {
    return std::ranges::find_if(p_staff, [&](const StaffStats& p_member) { return p_member.userName == p_userName; });
}

void AwardController::AddInitStaff(const std::string& p_userName) {
    if (!IsStaffAlreadyAdded(p_userName)) StaffStatus.push_back({.userName = p_userName});
}

bool AwardController::IsStaffAlreadyAdded(const std::string& p_userName) const { return FindMember(StaffStatus, p_userName) != StaffStatus.end(); }

void AwardController::SetStaffStatus(const std::string& p_userName, std::string_view p_counter, int p_value) {
    static constexpr std::array<std::pair<std::string_view, int StaffStats::*>, 4> COUNTERS{{
        {"pizzaServed", &StaffStats::pizzaServed},
        {"pizzaCooked", &StaffStats::pizzaCooked},
        {"pizzaDelivered", &StaffStats::pizzaDelivered},
        {"ingredientsChopped", &StaffStats::ingredientsChopped},
    }};
    const auto member = FindMember(StaffStatus, p_userName);
    if (member == StaffStatus.end()) return;
    for (const auto& [name, counter] : COUNTERS)
        if (name == p_counter) (*member).*counter = p_value;
}

std::string AwardController::FindMaxValue(int StaffStats::*p_counter) const {
    const auto isLess = [p_counter](const StaffStats& p_one, const StaffStats& p_other) { return p_one.*p_counter < p_other.*p_counter; };
    const auto best = std::ranges::max_element(StaffStatus, isLess);
    return best == StaffStatus.end() ? "" : best->userName;
}

}  // namespace game::restaurant
