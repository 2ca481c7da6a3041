/*
 * Shows one page of the controls at a time and marks it with its bullet. Init picks the set of
 * pages and the first page, and the buttons then step through them.
 */
#include "game/world/ui/help/WorldControlsPanel.h"

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/world/space/SpaceWorldController.h"

namespace game {

REGISTER(WorldControlsPanel)

// The input type is no help here: it counts the mouse as a finger.
void WorldControlsPanel::Init() {
    constexpr int KEYBOARD_PAGE = 0, TOUCH_PAGE = 1;
    Parent::Init();
    // Must precede SetPage, which works on whichever set is in pages.
    if (SpaceWorldController::instance) pages = pagesInSpace;
    SetPage(Input::isMouseHovering() ? KEYBOARD_PAGE : TOUCH_PAGE);
}

void WorldControlsPanel::SetPage(int p_index) {
    currentPage = p_index;
    for (int page = 0; page < std::ssize(pages); ++page) {
        pages[page]->SetActive(page == p_index);
        bullets.at(page)->spriteName = page == p_index ? activeBulletSprite : inactiveBulletSprite;
    }
}

void WorldControlsPanel::TurnPage(int p_step) {
    const int page = currentPage + p_step;
    // With three pages, a step forward from page 2 gives 3 and is ignored, without a sound.
    if (page < 0 || page >= std::ssize(pages)) return;
    SetPage(page);
    Audio::Play("ui_toggle");
}

}  // namespace game
