/*
 * Declares a message box with a header, a text and either an OK button or a Yes and No pair.
 * Whoever opens it sets the texts, picks the buttons and assigns the callbacks, to which the click
 * handlers simply pass on. The static part finds or creates the one instance that all callers
 * share.
 */
#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "game/ui/BasePanel.h"

namespace game {

// A modal message that the connection to the game server has ended, and why. Its only button quits the game.
class ConnectionMessagePanel : public BasePanel {
    EXPOSE(ConnectionMessagePanel, BasePanel, lblHeader, lblMessage, lblYes, lblNo, lblOk, btnYes, btnNo, btnOk, OnUIClickYes, OnUIClickNo,
           OnUIClickOk)
public:
    Ref<Label> lblHeader, lblMessage, lblYes, lblNo, lblOk;
    Ref<SceneObject> btnYes, btnNo, btnOk;
    // The click handlers call these without a check, so the callback of each visible button must
    // be set before the player can click it.
    Callback<void()> EventSelectYes, EventSelectNo, EventSelectOk;

    // Empty until GeneratePanel first creates the panel.
    static inline Ref<ConnectionMessagePanel> instance;

    static void Initialise();
    static ConnectionMessagePanel& GeneratePanel();
    static void Disconnection(const std::string& p_reason);

    virtual void ShowDisconnection(const std::string& p_reason);
    virtual void UpdateNewMessage(const std::string& p_reason);  // a vague reason does not replace a specific one
    virtual void SetButtonYesNo(const std::string& p_yes, const std::string& p_no);
    virtual void SetButtonOk(const std::string& p_ok);
    virtual void SetHeader(const std::string& p_text) { lblHeader->text = p_text; }
    virtual void SetMessage(const std::string& p_code);
    virtual void SetBtnOkText(const std::string& p_text) { lblOk->text = p_text; }
    virtual void SetBtnYesText(const std::string& p_text) { lblYes->text = p_text; }
    virtual void SetBtnNoText(const std::string& p_text) { lblNo->text = p_text; }

    virtual void OnUIClickYes() { EventSelectYes(); }
    virtual void OnUIClickNo() { EventSelectNo(); }
    virtual void OnUIClickOk() { EventSelectOk(); }
    virtual void CallBackQuitGame();

private:
    static void OnSFSConnectionLost(const ServerEvent& p_event);

    // The reason last shown, untranslated; empty before the first one.
    std::string rawReason;
};

}  // namespace game
