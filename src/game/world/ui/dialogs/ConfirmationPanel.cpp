/*
 * Creates confirmation dialogs and carries them from question to answer. Both Show functions take
 * a new hidden panel from AddConfirmationPanel, and Ask then stores the callbacks, applies the
 * options and shows it. An answer runs its own callback first and then Close(), which runs
 * EventOnClose. Init and CallDestroy keep the shared list of panels up to date, and the list
 * counts hidden panels too.
 */
#include "game/world/ui/dialogs/ConfirmationPanel.h"

#include "engine/object/Register.h"
#include "game/core/ScreenBase.h"
#include "game/ui/InstantiatePanel.h"

namespace game {

REGISTER(ConfirmationPanel)

ConfirmationPanel& ConfirmationPanel::AddConfirmationPanel() {
    SceneObject& parent = ScreenBase::current ? ScreenBase::current->object() : SceneObject::Scene();
    ConfirmationPanel& panel = InstantiatePanel<ConfirmationPanel>("UI/HUD/WorldConfirmationPanel", parent);
    panel.Hide();
    return panel;
}

Ref<ConfirmationPanel> ConfirmationPanel::ShowConfirmation(const Answer& p_confirm, const Answer& p_cancel, const std::string& p_message,
                                                           const ConfirmationOptions& p_options) {
    // Checked before a panel is made, so a refused call leaves nothing behind in the scene or in
    // the list.
    if (p_message.empty()) return nullptr;
    ConfirmationPanel& panel = AddConfirmationPanel();
    panel.Ask(p_confirm, p_cancel, p_message, p_options);
    return &panel;
}

Ref<ConfirmationPanel> ConfirmationPanel::ShowConfirmationShop(const Answer& p_confirm, const Answer& p_cancel, float p_price,
                                                               const std::string& p_message, const ConfirmationOptions& p_options) {
    ConfirmationPanel& panel = AddConfirmationPanel();
    panel.Ask(p_confirm, p_cancel, p_message, p_options);
    panel.type = ConfirmationPanelType::SHOP;
    // Has to come after Init, which hides the price container for every dialog.
    panel.ShowPrice(p_price);
    panel.veil->SetActive(false);  // the wares can still be touched, which changes the price
    return &panel;
}

// The two close options are independent: with showBtnClose set and allowToClose unset, the button
// is visible but OnClickClose ignores it. The message comes after the anchor because ShowMessage
// also makes the panel visible.
void ConfirmationPanel::Ask(const Answer& p_confirm, const Answer& p_cancel, const std::string& p_message, const ConfirmationOptions& p_options) {
    EventOnConfirm = p_confirm;
    EventOnCancel = p_cancel;
    isAllowToClose = p_options.allowToClose;
    SetAnchor(p_options.anchor);
    ShowMessage(p_message);
    ShowButtonClose(p_options.showBtnClose);
}

void ConfirmationPanel::Init() {
    Parent::Init();
    panels.push_back(this);
    priceContainer->SetActive(false);
}

void ConfirmationPanel::CallDestroy() {
    // Entries whose panel no longer exists are dropped on the same pass.
    std::erase_if(panels, [this](const Ref<ConfirmationPanel>& p_panel) { return !p_panel || p_panel.Get() == this; });
    Parent::CallDestroy();
}

// At a corner or an edge the dialog moves inwards, so that all of it is on the screen.
void ConfirmationPanel::SetAnchor(ScreenAnchor::Side p_side) {
    if (!anchor) return;
    anchor->side = p_side;
    anchor->Place();
    // The offset grows with the distance from the centre. With the anchor at x = 400 on a screen
    // 800 wide, a dialog 200 wide moves by -400 / 800 * 200 = -100, half its width; at x = 0 it
    // stays put.
    const Vector3& place = anchor->object().localPosition();
    const Vector2 size = container->Get<Widget>()->size, screen = screenSize();
    SetContainerPosition({-place.x / screen.x * size.x, -place.y / screen.y * size.y, 0});
}

void ConfirmationPanel::ShowMessage(const std::string& p_message) {
    if (!p_message.empty()) dialogueText->text = p_message;
    Show();
}

void ConfirmationPanel::ShowPrice(float p_price) {
    priceContainer->SetActive(true);
    dialoguePrice->text = ToText(p_price);
}

void ConfirmationPanel::OnUIClickConfirm() {
    // The callback runs before Close, so it can still use the panel.
    EventOnConfirm();
    Close();
}

void ConfirmationPanel::OnUIClickCancel() {
    EventOnCancel();
    Close();
}

void ConfirmationPanel::OnClickClose() {
    if (isAllowToClose) Close();
}

void ConfirmationPanel::Close() {
    // EventOnClose is emptied before it is called, so a callback that closes the panel again does
    // not run a second time.
    std::exchange(EventOnClose, nullptr)();
    isAllowToClose = false;
    Close(true);
}

// A new call replaces the running countdown: 5 seconds, followed 3 seconds later by 10, closes the
// panel 13 seconds after the first call. A panel that is not shown closes at once.
void ConfirmationPanel::CloseByTime(float p_seconds) {
    StopCloseByTime();
    if (isShow()) CallLater(p_seconds, [this] { Close(); });
    else Close();
}

}  // namespace game
