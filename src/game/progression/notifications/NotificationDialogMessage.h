#pragma once

#include <string>

#include "game/net/sync/BaseDAO.h"
#include "game/progression/notifications/NotificationDialogBase.h"

namespace game {

// A message with up to two buttons, or with a count-down that ends with a single button. The setters can be chained.
class NotificationDialogMessageDAO : public BaseDAO<NotificationDialogMessageDAO> {
public:
    using Answer = Callback<bool(NotificationDialogMessageDAO&)>;  // false keeps the dialog open

    // Formats the remaining seconds, with the format "hour", "minute" or "second". If the text is empty, the dialog formats them.
    using CountDownText = Callback<std::string(float, const std::string&)>;

    Answer EventClickYesButton, EventClickNoButton;
    CountDownText EventOnCountDown;
    std::string type, subType;    // free tags of the producer
    std::string header, content;  // localisation keys, or the texts themselves
    bool isCountDown = false;
    bool isAutoDoneCountDown = false;  // presses the yes button at the end
    double targetCountDownTime = 0;    // Clock::realTime
    float initCountDownTime = 0;       // seconds
    std::string contentComplete;       // replaces the content when the count-down ends
    std::string btnYesName, btnNoName;
    bool isUse2Buttons = false;
    bool isNoClose = false;     // no buttons: only the producer can close it
    bool isLockScreen = false;  // blocks all other input
    std::string data;           // for the callbacks, like dataObject
    Ref<Object> dataObject;

    NotificationDialogMessageDAO& SetContent(const std::string& p_header, const std::string& p_content, const std::string& p_btnYes,
                                             const std::string& p_btnNo = "");
    NotificationDialogMessageDAO& SetCountDown(double p_targetTime, bool p_isAutoDone, const CountDownText& p_text = nullptr);
    NotificationDialogMessageDAO& SetContentComplete(const std::string& p_text) { return Set(contentComplete, p_text); }
    NotificationDialogMessageDAO& SetYesCallBack(const Answer& p_answer) { return Set(EventClickYesButton, p_answer); }
    NotificationDialogMessageDAO& SetNoCallBack(const Answer& p_answer) { return Set(EventClickNoButton, p_answer); }
    NotificationDialogMessageDAO& SetData(const std::string& p_data) { return Set(data, p_data); }
    NotificationDialogMessageDAO& SetDataObject(const Ref<Object>& p_object) { return Set(dataObject, p_object); }
    NotificationDialogMessageDAO& SetLockScreen(bool p_lock) { return Set(isLockScreen, p_lock); }
    NotificationDialogMessageDAO& SetNoClose(bool p_noClose) { return Set(isNoClose, p_noClose); }

private:
    template <class T> NotificationDialogMessageDAO& Set(T& p_field, const T& p_value) {
        p_field = p_value;
        return *this;
    }
};

// Shows messages. The buttons are in a row, which centers a single one.
class NotificationDialogMessage : public NotificationDialogList<Shared<NotificationDialogMessageDAO>> {
    EXPOSE(NotificationDialogMessage, NotificationDialogList, lblYes, lblNo, lblCountDown, lockScreen, OnUIClickYes, OnUIClickNo)
public:
    Ref<Label> lblYes, lblNo;  // each is a child of its button
    Ref<Label> lblCountDown;
    Ref<SceneObject> lockScreen;  // optional
    Shared<NotificationDialogMessageDAO> currentMessage;
    std::string countDownFormatType = "second";

    using NotificationDialogBase::SetContent;
    void SetContent(const Shared<NotificationDialogMessageDAO>& p_message);  // also refills the dialog while it is open
    void SetHeader(const std::string& p_key) override;
    void Close() override;

    void SetButtonYesName(const std::string& p_key);
    void SetButtonNoName(const std::string& p_key);
    void ShowButtonYes();
    void HideButtonYes();
    void ShowButtonNo();
    void HideButtonNo();

    // Moves the dialog in front of the panel that has opened it.
    void SetPanelDepth(int p_depth);
    void SetPanelLocalPosition_Z(float p_z);

    void OnFrame() override { UpdateCountDown(); }
    void OnDestroy() override;
    virtual void InitCountDown();
    virtual void UpdateCountDown();
    virtual std::string FormatCountDown(float p_seconds) const;  // "1:05:09", "04:30" or "8"
    virtual void SetCountDown(const std::string& p_text);
    virtual void ShowCountDown(bool p_show);
    virtual void OnUIClickYes() { Answer(&NotificationDialogMessageDAO::EventClickYesButton); }
    virtual void OnUIClickNo() { Answer(&NotificationDialogMessageDAO::EventClickNoButton); }

private:
    bool CanShow(const Shared<NotificationDialogMessageDAO>& p_message) const override { return p_message != nullptr; }
    void ShowItem(const Shared<NotificationDialogMessageDAO>& p_message) override { SetContent(p_message); }
    void CompleteCountDown();
    void Answer(NotificationDialogMessageDAO::Answer NotificationDialogMessageDAO::*p_answer);
};

// Shows messages that moderators or the server send to all players.
class NotificationDialogServerMessage : public NotificationDialogList<std::string> {
    EXPOSE(NotificationDialogServerMessage, NotificationDialogList)
public:
    void OnDestroy() override;

private:
    bool CanShow(const std::string& p_text) const override { return !p_text.empty(); }
    void ShowItem(const std::string& p_text) override { SetContent(p_text); }
};

}  // namespace game
