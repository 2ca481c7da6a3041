#pragma once

#include <array>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/data/Table.h"
#include "engine/data/Text.h"
#include "engine/maths/Vector.h"
#include "game/Engine.h"
#include "game/net/SFSVariable.h"

namespace game::restaurant {

class IngredientsVO;

// The record that the room keeps of a kitchen item, so that a player who joins later finds it as it is.
struct ReceipeData {
    std::string id;     // the id of the item
    std::string voID;   // the kind of item; empty for plates and bowls
    std::string owner;  // who made it
    float x = 0, y = 0, z = 0;

    Vector3 position() const { return {x, y, z}; }
};

// The two forms in which records are stored and sent.
class IReceipeSFSObject {
public:
    virtual ~IReceipeSFSObject() = default;

    virtual void SetId(const std::string& p_id) = 0;
    virtual Table ToSFSObject() const = 0;
    virtual void LoadData(const Table& p_table) = 0;     // absent keys change nothing
    virtual void LoadData(std::string_view p_text) = 0;  // throws a DataError unless all fields are there; an empty text changes nothing
    virtual std::string ToString() const = 0;
};

// As text a record is "id,voID,owner", the fields that State names, "x,y,z" and, unless it is empty, the list that List names,
// joined by "+". As a table it has KEYS for the fields of State and LIST_KEY for the list, but no position.
template <class T> class KitchenRecord : public ReceipeData, public IReceipeSFSObject {
public:
    void SetId(const std::string& p_id) override { id = p_id; }
    Table ToSFSObject() const override;
    void LoadData(const Table& p_table) override;
    void LoadData(std::string_view p_text) override;
    std::string ToString() const override;

protected:
    void Update(const T& p_other, bool p_updateIngredients = false);  // takes over the state and the place, but not whose item it is
};

struct Ingredient : KitchenRecord<Ingredient> {
    static constexpr const char* LIST = "ingr";
    static constexpr std::array KEYS{"ic", "ot", "oc", "ci", "cp"};

    Ingredient() = default;
    explicit Ingredient(const IngredientsVO& p_kind);

    bool isAlreadyChop = false, isOnTray = false, isOnChoppingBoard = false;
    int ChoppingBoardIndex = 0;  // of the board on which it lies or was chopped, from 1; 0 is none
    float choppingProgress = 0;  // seconds of work done

    void UpdateIngredient(const Ingredient& p_other) { Update(p_other); }
    auto State() { return std::tie(isAlreadyChop, isOnTray, isOnChoppingBoard, ChoppingBoardIndex, choppingProgress); }
};

struct Dough : KitchenRecord<Dough> {
    static constexpr const char *LIST = "dough", *LIST_KEY = "in";
    static constexpr std::array KEYS{"iw", "ir", "dp", "di"};

    bool isOnWorkingArea = false;  // whether it lies on a dough slot
    bool isReadyToCook = false;    // whether it has been rolled out
    float doughProgress = 0;       // seconds of work done
    int doughIndex = 0;            // the number of the slot on which it was made, from 1
    std::vector<std::string> ingredientsOn;

    void UpdateDough(const Dough& p_other, bool p_updateIngredients = false) { Update(p_other, p_updateIngredients); }
    auto State() { return std::tie(isOnWorkingArea, isReadyToCook, doughProgress, doughIndex); }
    auto& List() { return ingredientsOn; }
};

// A pizza.
struct Food : KitchenRecord<Food> {
    static constexpr const char *LIST = "food", *LIST_KEY = "in";
    static constexpr std::array KEYS{"ic", "ib", "oi"};

    bool isCooked = false, isBurned = false;
    int ovenIndex = 0;  // from 1; it stays when the pizza has been taken out
    std::vector<std::string> foodIngredients;

    void UpdateFood(const Food& p_other, bool p_updateIngredients = false) { Update(p_other, p_updateIngredients); }
    auto State() { return std::tie(isCooked, isBurned, ovenIndex); }
    auto& List() { return foodIngredients; }
};

struct Rice : KitchenRecord<Rice> {
    static constexpr const char* LIST = "rce";
    static constexpr std::array KEYS{"ic", "ib", "ir", "ot", "iw", "rp", "ai"};

    bool isCooked = false, isBurned = false, isRolled = false, isOnTray = false;
    bool isOnWorkingArea = false;  // whether it lies on a rolling mat
    float rollingProgress = 0;     // seconds of work done
    int assemblyMatIndex = 0;      // of the mat on which it lies or was rolled, from 1; 0 is none

    void UpdateRice(const Rice& p_other) { Update(p_other); }
    auto State() { return std::tie(isCooked, isBurned, isRolled, isOnTray, isOnWorkingArea, rollingProgress, assemblyMatIndex); }
};

struct Noodles : KitchenRecord<Noodles> {
    static constexpr const char* LIST = "ndles";
    static constexpr std::array KEYS{"ic", "ib"};

    bool isCooked = false, isBurned = false;

    void UpdateNoodles(const Noodles& p_other) { Update(p_other); }
    auto State() { return std::tie(isCooked, isBurned); }
};

// A skewer.
struct GrilledFood : KitchenRecord<GrilledFood> {
    static constexpr const char *LIST = "grlfud", *LIST_KEY = "in";
    static constexpr std::array KEYS{"ic", "ib", "gi"};

    bool isCooked = false, isBurned = false;
    int grillIndex = 0;  // from 1; it stays when the skewer has been taken off
    std::vector<std::string> foodIngredients;

    void UpdateGrilledFood(const GrilledFood& p_other, bool p_updateIngredients = false) { Update(p_other, p_updateIngredients); }
    auto State() { return std::tie(isCooked, isBurned, grillIndex); }
    auto& List() { return foodIngredients; }
};

// A record that contains only the ingredients on the item.
template <class T> struct DishRecord : KitchenRecord<T> {
    static constexpr const char* LIST_KEY = "inp";
    static constexpr std::array<const char*, 0> KEYS{};

    std::vector<std::string> foodIngredients;

    auto State() { return std::tie(); }
    auto& List() { return foodIngredients; }
};
struct FoodPlate : DishRecord<FoodPlate> {
    static constexpr const char* LIST = "fudplt";

    void UpdateFoodPlate(const FoodPlate& p_other, bool p_updateIngredients = false) { Update(p_other, p_updateIngredients); }
};
struct FoodBowl : DishRecord<FoodBowl> {
    static constexpr const char* LIST = "fudbwl";

    void UpdateFoodBowl(const FoodBowl& p_other, bool p_updateIngredients = false) { Update(p_other, p_updateIngredients); }
};
struct PizzaBox : DishRecord<PizzaBox> {  // always empty
    static constexpr const char* LIST = "pbx";
};

// ---- How the two forms are written and read

namespace record_text {

void Append(std::string& p_text, bool p_flag);
void Append(std::string& p_text, int p_number);
void Append(std::string& p_text, float p_number);
void Read(std::string_view p_part, bool& p_flag);  // true only for 1
inline void Read(std::string_view p_part, int& p_number) { FromText(p_part, p_number); }
inline void Read(std::string_view p_part, float& p_number) { FromText(p_part, p_number); }
inline void Read(std::string_view p_part, std::string& p_text) { p_text = p_part; }

}  // namespace record_text

template <class T> void KitchenRecord<T>::Update(const T& p_other, bool p_updateIngredients) {
    T& record = static_cast<T&>(*this);
    T other = p_other;
    record.State() = other.State();
    x = other.x;
    y = other.y;
    z = other.z;
    if constexpr (requires { record.List(); })
        if (p_updateIngredients) record.List() = other.List();
}

template <class T> std::string KitchenRecord<T>::ToString() const {
    T record = static_cast<const T&>(*this);
    std::string text = JoinFields(",", id, voID, owner);
    const auto append = [&text](const auto&... p_fields) { (record_text::Append(text, p_fields), ...); };
    std::apply(append, record.State());
    append(x, y, z);
    if constexpr (requires { record.List(); })
        if (!record.List().empty()) text.append(",").append(Join(record.List(), "+"));
    return text;
}

template <class T> void KitchenRecord<T>::LoadData(std::string_view p_text) {
    if (p_text.empty()) return;
    T& record = static_cast<T&>(*this);
    const auto fields = std::tuple_cat(std::tie(id, voID, owner), record.State(), std::tie(x, y, z));
    constexpr std::size_t COUNT = std::tuple_size_v<decltype(fields)>;
    const auto parts = SplitFields(p_text, ",", COUNT);
    std::size_t next = 0;
    std::apply([&](auto&... p_fields) { (record_text::Read(parts[next++], p_fields), ...); }, fields);
    if constexpr (requires { record.List(); })
        if (parts.size() == COUNT + 1)
            for (const std::string_view name : Split(parts.back(), "+")) record.List().emplace_back(name);
}

template <class T> Table KitchenRecord<T>::ToSFSObject() const {
    T record = static_cast<const T&>(*this);
    Table table{{Key::UNIQUE_ID, id}, {Key::ITEM_ID, voID}, {Key::OWNER, owner}};
    std::size_t next = 0;
    std::apply([&](const auto&... p_fields) { ((table[T::KEYS[next++]] = p_fields), ...); }, record.State());
    if constexpr (requires { record.List(); })
        if (!record.List().empty()) table[T::LIST_KEY] = Value::List(record.List().begin(), record.List().end());
    return table;
}

template <class T> void KitchenRecord<T>::LoadData(const Table& p_table) {
    T& record = static_cast<T&>(*this);
    const auto read = [&p_table](const char* p_key, auto& p_field) { p_field = p_table.Get(p_key, p_field); };
    read(Key::UNIQUE_ID, id);
    read(Key::ITEM_ID, voID);
    read(Key::OWNER, owner);
    std::size_t next = 0;
    std::apply([&](auto&... p_fields) { (read(T::KEYS[next++], p_fields), ...); }, record.State());
    if constexpr (requires { record.List(); })
        for (const std::string& name : p_table.Get(T::LIST_KEY, std::vector<std::string>())) record.List().push_back(name);
}

}  // namespace game::restaurant
