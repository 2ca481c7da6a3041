#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "game/avatar/AvatarItems.h"
#include "game/data/ItemKinds.h"
#include "game/pets/PetItems.h"

namespace game {

// Records by id, in the order in which they were added. A new record replaces one with the same id.
template <class T> class Catalogue {
public:
    void Add(const Shared<T>& p_record) {
        if (!p_record) return;
        const auto [place, isNew] = places.emplace(p_record->id, records.size());
        if (isNew) records.push_back(p_record);
        else records[place->second] = p_record;
    }
    Shared<T> Find(const std::string& p_id) const {
        const auto found = places.find(p_id);
        return found == places.end() ? nullptr : records[found->second];
    }
    const std::vector<Shared<T>>& all() const { return records; }

private:
    std::vector<Shared<T>> records;
    std::unordered_map<std::string, std::size_t> places;
};

// The catalogue of everything that players can own. It is read from assets/Records/Data at the start, before other managers need it.
class ItemManager {
public:
    static void Initialise();

    static void AddItem(const Shared<ItemVO>& p_item);  // ignores items that are not available
    static void AddEmoticon(const Shared<EmoticonVO>& p_emoticon);
    static void AddPetAction(const Shared<PetActionVO>& p_action);
    static void AddPetEmote(const Shared<PetEmoteVO>& p_emote);

    static bool HasItem(const std::string& p_id);
    static Shared<ItemVO> GetItem(const std::string& p_id);
    template <class T> static Shared<T> GetItem(const std::string& p_id) { return GetItem(p_id).template As<T>(); }  // null if it is not a T
    template <class T> static std::vector<Shared<T>> GetItems() {
        std::vector<Shared<T>> found;
        for (const Shared<ItemVO>& item : items.all())
            if (const Shared<T> fitting = item.template As<T>()) found.push_back(fitting);
        return found;
    }
    static std::vector<Shared<AccessoriesVO>> GetAccessories(AccessoriesType p_type);
    static std::vector<Shared<AccessoriesVO>> GetAccessories(const std::vector<AccessoriesType>& p_types);
    static Shared<ShipVO> GetRandomShipVO();

    static Shared<EmoticonVO> GetEmoticon(const std::string& p_id);
    static Shared<PetActionVO> GetPetAction(const std::string& p_id);
    static Shared<PetEmoteVO> GetPetEmote(const std::string& p_id);

    static Catalogue<ItemVO> items;
    static Catalogue<EmoticonVO> emoticons;
    static Catalogue<PetActionVO> petActions;
    static Catalogue<PetEmoteVO> petEmotes;

private:
    static void LoadItems();
    static inline bool isInited = false;
};

}  // namespace game
