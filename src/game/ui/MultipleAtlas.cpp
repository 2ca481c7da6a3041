/*
 * Finds sprites by name in one atlas or in a set of them, and lets a sprite on the screen follow
 * its name to an atlas that has it. UISpriteMultipleAtlas keeps the bare name, asks its set for an
 * atlas only if the present one lacks the name, and then derives spriteName from both.
 */
#include "game/ui/MultipleAtlas.h"

#include <algorithm>
#include <iterator>

#include "engine/data/Text.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(SpriteAtlas)
REGISTER(MultipleAtlas)
REGISTER(UISpriteMultipleAtlas)

// ---- SpriteAtlas

const SpriteLook* SpriteAtlas::GetSpriteThis(const std::string& p_name) const {
    return Contains(sprites, p_name) ? SpriteLook::Find(Text(id, "/", p_name)) : nullptr;
}

std::vector<std::string> SpriteAtlas::GetListOfSprites(const std::string& p_part) const {
    std::vector<std::string> found;
    std::ranges::copy_if(sprites, std::back_inserter(found),
                         [&](const std::string& p_name) { return ToLower(p_name).find(ToLower(p_part)) != std::string::npos; });
    return found;
}

// ---- MultipleAtlas

std::vector<Shared<SpriteAtlas>> MultipleAtlas::Others() const {
    std::vector<Shared<SpriteAtlas>> others = multipleAtlas;
    // Without this, GetSprite and GetListOfSprites would call themselves without end when the list
    // contains this atlas.
    std::erase_if(others, [this](const Shared<SpriteAtlas>& p_atlas) { return !p_atlas || p_atlas.get() == this; });
    return others;
}

const SpriteLook* MultipleAtlas::GetSprite(const std::string& p_name) const {
    const SpriteLook* found = GetSpriteThis(p_name);
    for (const Shared<SpriteAtlas>& atlas : Others())
        if (!found) found = atlas->GetSprite(p_name);
    return found;
}

std::vector<std::string> MultipleAtlas::GetListOfSprites(const std::string& p_part) const {
    std::vector<std::string> all = SpriteAtlas::GetListOfSprites(p_part);
    for (const Shared<SpriteAtlas>& atlas : Others()) std::ranges::copy(atlas->GetListOfSprites(p_part), std::back_inserter(all));
    return all;
}

Shared<SpriteAtlas> MultipleAtlas::GetAtlas(const std::string& p_name, const Shared<SpriteAtlas>& p_excludeAtlas) const {
    // Asks for the sprites that an atlas lists itself, not those of a nested set, as ShowOwnName
    // needs the id of the atlas that lists the name.
    for (const Shared<SpriteAtlas>& atlas : multipleAtlas)
        if (atlas && atlas != p_excludeAtlas && atlas->GetSpriteThis(p_name)) return atlas;
    return p_excludeAtlas;
}

// ---- UISpriteMultipleAtlas

void UISpriteMultipleAtlas::SetSpriteName(const std::string& p_name) {
    ownName = p_name;
    ReloadSprite();
}

void UISpriteMultipleAtlas::ReloadSprite() {
    // False keeps SwitchAtlas from calling ReloadSprite again.
    if (!ownName.empty()) SwitchAtlas(ownName, false);
    ShowOwnName();
}

void UISpriteMultipleAtlas::ShowOwnName() { spriteName = atlas && atlas->GetSpriteThis(ownName) ? Text(atlas->id, "/", ownName) : ""; }

void UISpriteMultipleAtlas::SwitchAtlas(const std::string& p_name, bool p_reloadSprite) {
    if (!multipleAtlas || (atlas && atlas->GetSpriteThis(p_name))) return;
    const Shared<SpriteAtlas> other = multipleAtlas->GetAtlas(p_name, atlas);
    // GetAtlas returns the present atlas if no other has the name, so nothing changes then.
    if (other == atlas) return;
    atlas = other;
    // A nameless sprite that is switched for "cloud" shows the first entry of the new atlas, which
    // need not be "cloud".
    if (ownName.empty() && p_reloadSprite && !atlas->sprites.empty()) ownName = atlas->sprites.front();
    if (p_reloadSprite) ReloadSprite();
    else ShowOwnName();
}

}  // namespace game
