/*
 * Keeps a list of counters per staff member and gives access to them by user name and counter
 * name. Both names are searched for on each access, the counter's name yielding a pointer to a
 * field of StaffStats. Writes for an unknown player or counter are ignored, and reads of them give
 * 0. New records go to the end, which matters because the earliest record wins a tie.
 */
#include "game/minigames/restaurant/staff/AwardController.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/object/Register.h"

namespace game::restaurant {

REGISTER(AwardController)

static int StaffStats::*FindCounter(std::string_view p_name) {
    // A counter that is missing here cannot be reached by name, even if StaffStats has a field for
    // it.
    static constexpr std::array<std::pair<std::string_view, int StaffStats::*>, 4> COUNTERS{{
        {AwardController::SERVED, &StaffStats::pizzaServed},
        {AwardController::COOKED, &StaffStats::pizzaCooked},
        {AwardController::DELIVERED, &StaffStats::pizzaDelivered},
        {AwardController::CHOPPED, &StaffStats::ingredientsChopped},
    }};
    const auto found = std::ranges::find(COUNTERS, p_name, [](const auto& p_counter) { return p_counter.first; });
    return found == COUNTERS.end() ? nullptr : found->second;
}

// The deduced type of p_staff lets const and changing methods share this search.
static auto FindMember(auto& p_staff, const std::string& p_userName) {
    return std::ranges::find_if(p_staff, [&](const StaffStats& p_member) { return p_member.userName == p_userName; });
}

void AwardController::AddInitStaff(const std::string& p_userName) {
    if (!IsStaffAlreadyAdded(p_userName)) StaffStatus.push_back({.userName = p_userName});
}

bool AwardController::IsStaffAlreadyAdded(const std::string& p_userName) const { return FindMember(StaffStatus, p_userName) != StaffStatus.end(); }

void AwardController::SetStaffStatus(const std::string& p_userName, std::string_view p_counter, int p_value) {
    const auto member = FindMember(StaffStatus, p_userName);
    const auto counter = FindCounter(p_counter);
    if (member != StaffStatus.end() && counter) (*member).*counter = p_value;
}

int AwardController::GetStaffStatus(const std::string& p_userName, std::string_view p_counter) const {
    const auto member = FindMember(StaffStatus, p_userName);
    const auto counter = FindCounter(p_counter);
    return member != StaffStatus.end() && counter ? (*member).*counter : 0;
}

void AwardController::Count(const std::string& p_userName, std::string_view p_counter) {
    // The record must exist first, since SetStaffStatus drops values for unknown players. A
    // newcomer's first dish thus reads 0 and stores 1.
    AddInitStaff(p_userName);
    SetStaffStatus(p_userName, p_counter, GetStaffStatus(p_userName, p_counter) + 1);
}

void AwardController::RemoveStaff(const std::string& p_userName) {
    std::erase_if(StaffStatus, [&](const StaffStats& p_member) { return p_member.userName == p_userName; });
}

}  // namespace game::restaurant
