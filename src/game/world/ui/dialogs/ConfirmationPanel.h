#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "game/ui/BasePanel.h"

namespace game {

enum class ConfirmationPanelType { NONE, SHOP };

// Where a confirmation appears, and whether it can be closed without an answer.
struct ConfirmationOptions {
    ScreenAnchor::Side anchor = ScreenAnchor::Side::CENTER;
    bool showBtnClose = false;
    bool allowToClose = true;
};

// A yes/no dialog under the current screen. Each call makes a new one, which destroys itself once it is answered or closed.
//     ConfirmationPanel::ShowConfirmationShop(Call<&Stand::Buy>(this), Call<&Stand::Cancel>(this), 25, "Buy a cake?");
class ConfirmationPanel : public BasePanel {
    EXPOSE(ConfirmationPanel, BasePanel, anchor, veil, dialogueText, dialoguePrice, priceContainer, OnUIClickConfirm, OnUIClickCancel, OnClickClose)
public:
    using Answer = Callback<void()>;

    static inline std::vector<Ref<ConfirmationPanel>> panels;  // all that exist, the oldest first
    static bool isHasPanelDisplay() { return !panels.empty(); }

    static ConfirmationPanel& AddConfirmationPanel();  // hidden, for the caller to fill
    // Returns null for an empty message.
    static Ref<ConfirmationPanel> ShowConfirmation(const Answer& p_confirm, const Answer& p_cancel, const std::string& p_message,
                                                   const ConfirmationOptions& p_options = {});
    // Also shows a price. An empty message keeps the template's text.
    static Ref<ConfirmationPanel> ShowConfirmationShop(const Answer& p_confirm, const Answer& p_cancel, float p_price, const std::string& p_message,
                                                       const ConfirmationOptions& p_options = {});

    Answer EventOnConfirm, EventOnCancel;
    Answer EventOnClose;  // called after either answer, and when the panel closes without one

    Ref<ScreenAnchor> anchor;
    Ref<Label> dialogueText, dialoguePrice;
    Ref<SceneObject> veil, priceContainer;
    ConfirmationPanelType type = ConfirmationPanelType::NONE;
    bool isAllowToClose = true;  // whether the close button works

    void Init() override;
    void CallDestroy() override;

    void SetAnchor(ScreenAnchor::Side p_side);
    void ShowMessage(const std::string& p_message);
    void ShowPrice(float p_price);

    void OnUIClickConfirm();
    void OnUIClickCancel();
    void OnClickClose();

    using BasePanel::Close;
    void Close();
    void CloseByTime(float p_seconds);
    void StopCloseByTime() { CancelCalls(); }

private:
    void Ask(const Answer& p_confirm, const Answer& p_cancel, const std::string& p_message, const ConfirmationOptions& p_options);
};

}  // namespace game
