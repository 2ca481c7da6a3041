#pragma once

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace engine {
class Label;
}

namespace game {

enum class NotificationDialogType { NONE, MESSAGE, SERVER_MESSAGE, REWARD_ITEMS, SKILL_COMPLETE, LEVEL_UP, LEVEL_UP_ITEMS, QUEST, DAILY_REWARD };

// The base of the pop-up dialogs that NotificationDialogManager shows, one at a time.
class NotificationDialogBase : public Component {
    EXPOSE(NotificationDialogBase, Component, container, header, content, OnUIClickClose)
public:
    NotificationDialogType type = NotificationDialogType::NONE;  // the type for which the manager has shown it; NONE once it is closed
    Ref<SceneObject> container;                                  // its tween, if any, is played at each Show
    Ref<Label> header, content;                                  // optional

    virtual void Show();
    virtual void Hide();
    void OnDestroy() override;
    virtual void Close();  // lets the manager show the next dialog
    virtual void AutoClose(float p_delay);

    // A localisation key, or the text itself.
    virtual void SetHeader(const std::string& p_key);
    virtual void SetContent(const std::string& p_key);

    virtual void CallDestroy();
    virtual void OnUIClickClose() { Close(); }

private:
    Routine CloseAfter(float p_delay);
};

// A dialog that shows several entries one after the other. It reports to the manager only after the last one.
template <class T> class NotificationDialogList : public NotificationDialogBase {
    EXPOSE(NotificationDialogList, NotificationDialogBase)
public:
    using NotificationDialogBase::Show;
    void Show(const std::vector<T>& p_entries) {
        for (const T& entry : p_entries)
            if (CanShow(entry)) entries.push_back(entry);
        ShowNextItem();
    }
    void Close() override {
        constexpr float SECONDS_BETWEEN = 0.3f;
        if (entries.empty()) return NotificationDialogBase::Close();
        Hide();
        object().SetActive(false);
        CallLater(SECONDS_BETWEEN, Call<&NotificationDialogList::ShowNextItem>(this));
    }

protected:
    virtual bool CanShow(const T& p_entry) const = 0;
    virtual void ShowItem(const T& p_entry) = 0;

    std::vector<T> entries;  // entries that have not been shown yet

private:
    void ShowNextItem() {
        if (entries.empty()) return Close();
        const T entry = entries.front();
        entries.erase(entries.begin());
        Show();
        ShowItem(entry);
    }
};

}  // namespace game
