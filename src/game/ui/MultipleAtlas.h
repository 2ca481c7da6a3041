#pragma once

#include <string>
#include <vector>

#include "engine/data/Contains.h"
#include "engine/object/Shared.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game {

// A named collection of sprites. assets/Shapes.json may give one of them a look of its own there: "Night/cloud" beside "cloud".
class SpriteAtlas : public Asset {
    EXPOSE(SpriteAtlas, Asset, sprites)
public:
    std::vector<SpriteName> sprites;

    const SpriteLook* GetSpriteThis(const std::string& p_name) const;  // none for one that it does not hold
    virtual const SpriteLook* GetSprite(const std::string& p_name) const { return GetSpriteThis(p_name); }
    virtual std::vector<std::string> GetListOfSprites(const std::string& p_part = "") const;  // of those with that in their name
};

// An atlas that also finds the sprites of others.
class MultipleAtlas : public SpriteAtlas {
    EXPOSE(MultipleAtlas, SpriteAtlas, multipleAtlas)
public:
    std::vector<Shared<SpriteAtlas>> multipleAtlas;  // may have gaps, and this one itself

    const SpriteLook* GetSprite(const std::string& p_name) const override;
    std::vector<std::string> GetListOfSprites(const std::string& p_part = "") const override;
    bool Contain(const Shared<SpriteAtlas>& p_atlas) const { return p_atlas && Contains(multipleAtlas, p_atlas); }
    // The first one that holds the sprite itself, the excluded one only when no other does.
    Shared<SpriteAtlas> GetAtlas(const std::string& p_name, const Shared<SpriteAtlas>& p_excludeAtlas = nullptr) const;

private:
    std::vector<Shared<SpriteAtlas>> Others() const;
};

// A sprite that is named without its atlas: it moves to whichever one of the set holds it, and stays where it is if that does.
class UISpriteMultipleAtlas : public Sprite {
    EXPOSE(UISpriteMultipleAtlas, Sprite, atlas, multipleAtlas, SetSpriteName)
public:
    Shared<SpriteAtlas> atlas;
    Shared<MultipleAtlas> multipleAtlas;

    const std::string& GetSpriteName() const { return ownName; }
    void SetSpriteName(const std::string& p_name);
    // To the one that holds this name. With the flag, its own name is then set anew, which may take it on to another atlas, and a sprite without a
    // name takes the first one there.
    void SwitchAtlas(const std::string& p_name, bool p_reloadSprite);
    void ReloadSprite();

    void OnCreate() override { SetSpriteName(spriteName); }

private:
    void ShowOwnName();

    std::string ownName;  // spriteName has the atlas before it
};

}  // namespace game
