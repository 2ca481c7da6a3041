/*
 * Shows a loot item as its picture or its icon, and switches the particle effects together with
 * their objects.
 */
#include "game/progression/loot/LootProperties.h"

#include "engine/object/Register.h"
#include "engine/render/ParticleSystem.h"
#include "engine/ui/Sprite.h"
#include "game/data/ItemVO.h"
#include "game/ui/ItemPictures.h"

namespace game {

REGISTER(LootProperties)

void LootProperties::ChangeSprite(const std::string& p_name) { sprite->spriteName = p_name; }

void LootProperties::ShowItem(const ItemVO& p_item) {
    ChangeSprite(p_item.icon);
    picture->texture = ItemPictures::Of(p_item);
    // ShowItem leaves just one of the two active: the picture if ItemPictures returns a texture,
    // otherwise the icon. This also undoes an earlier HideItem.
    picture->object().SetActive(picture->texture != nullptr);
    sprite->object().SetActive(picture->texture == nullptr);
}

void LootProperties::HideItem() {
    picture->object().SetActive(false);
    sprite->object().SetActive(false);
}

void LootProperties::Switch(const Ref<ParticleSystem>& p_particles, bool p_on) {
    p_particles->object().SetActive(p_on);
    if (p_on) p_particles->Play();
    else p_particles->Stop();
}

}  // namespace game
