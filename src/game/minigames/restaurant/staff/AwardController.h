#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "engine/data/DataError.h"
#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game::restaurant {

struct StaffStats {
    std::string userName;
    int pizzaServed = 0, pizzaCooked = 0, pizzaDelivered = 0, ingredientsChopped = 0;
};

// Counts what each member of the staff does in a shift, and finds who has done the most. Among equals, the one who was added first wins.
class AwardController : public Component {
    EXPOSE(AwardController, Component)
public:
    // ---- Names of the counters
    static constexpr const char *SERVED = "pizzaServed", *COOKED = "pizzaCooked", *DELIVERED = "pizzaDelivered", *CHOPPED = "ingredientsChopped";

    std::vector<StaffStats> StaffStatus;

    void AddInitStaff(const std::string& p_userName);
    bool IsStaffAlreadyAdded(const std::string& p_userName) const;
    void SetStaffStatus(const std::string& p_userName, std::string_view p_counter, int p_value);
    int GetStaffStatus(const std::string& p_userName, std::string_view p_counter) const;
    void Count(const std::string& p_userName, std::string_view p_counter);  // adds one, also for a player without a record
    void RemoveStaff(const std::string& p_userName);

    // These return login names, which are empty while there is no staff.
    std::string GetMostPizzaServed() const { return FindBest(&StaffStats::pizzaServed); }
    std::string GetMostPizzaCooked() const { return FindBest(&StaffStats::pizzaCooked); }
    std::string GetMostPizzaDelivered() const { return FindBest(&StaffStats::pizzaDelivered); }
    std::string GetMostIngredientsChopped() const { return FindBest(&StaffStats::ingredientsChopped); }

    // The name of the first record with the highest value. Both functions may be pointers to members.
    template <class T> static std::string FindMaxValue(const std::vector<T>& p_list, const auto& p_valueOf, const auto& p_nameOf) {
        if (p_list.empty()) throw DataError("Empty list");
        return std::invoke(p_nameOf, *std::ranges::max_element(p_list, {}, p_valueOf));
    }

private:
    std::string FindBest(int StaffStats::*p_counter) const {
        return StaffStatus.empty() ? "" : FindMaxValue(StaffStatus, p_counter, &StaffStats::userName);
    }
};

}  // namespace game::restaurant
