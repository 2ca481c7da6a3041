#pragma once

#include <string>
#include <vector>

#include "engine/data/Contains.h"
#include "engine/object/Shared.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game {

// A named collection of sprites. assets/Shapes.json can define a sprite differently for an atlas: "Night/cloud" overrides "cloud".
class SpriteAtlas : public Asset {
    EXPOSE(SpriteAtlas, Asset, sprites)
public:
    std::vector<SpriteName> sprites;

    const SpriteLook* GetSpriteThis(const std::string& p_name) const;  // null if the atlas does not contain it
    virtual const SpriteLook* GetSprite(const std::string& p_name) const { return GetSpriteThis(p_name); }
    virtual std::vector<std::string> GetListOfSprites(const std::string& p_part = "") const;  // sprites whose name contains p_part
};

// An atlas that also contains the sprites of others.
class MultipleAtlas : public SpriteAtlas {
    EXPOSE(MultipleAtlas, SpriteAtlas, multipleAtlas)
public:
    std::vector<Shared<SpriteAtlas>> multipleAtlas;  // may contain null and this atlas

    const SpriteLook* GetSprite(const std::string& p_name) const override;
    std::vector<std::string> GetListOfSprites(const std::string& p_part = "") const override;
    bool Contain(const Shared<SpriteAtlas>& p_atlas) const { return p_atlas && Contains(multipleAtlas, p_atlas); }
    // Returns the first atlas that contains the sprite itself. The excluded one is only returned if no other does.
    Shared<SpriteAtlas> GetAtlas(const std::string& p_name, const Shared<SpriteAtlas>& p_excludeAtlas = nullptr) const;

private:
    std::vector<Shared<SpriteAtlas>> Others() const;
};

// A sprite that is named without its atlas. It switches to an atlas of the set that contains the name, unless its present one does.
class UISpriteMultipleAtlas : public Sprite {
    EXPOSE(UISpriteMultipleAtlas, Sprite, atlas, multipleAtlas, SetSpriteName)
public:
    Shared<SpriteAtlas> atlas;
    Shared<MultipleAtlas> multipleAtlas;

    const std::string& GetSpriteName() const { return ownName; }
    void SetSpriteName(const std::string& p_name);
    // Switches to the atlas that contains p_name. With p_reloadSprite, the sprite's own name is set again, which may switch to another atlas; a
    // sprite without a name gets the first one of the atlas.
    void SwitchAtlas(const std::string& p_name, bool p_reloadSprite);
    void ReloadSprite();

    void OnCreate() override { SetSpriteName(spriteName); }

private:
    void ShowOwnName();

    std::string ownName;  // spriteName also contains the atlas
};

}  // namespace game
