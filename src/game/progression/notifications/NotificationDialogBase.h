#pragma once

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace engine {
class Label;
}

namespace game {

// The base of what pops up to tell the player something. Each kind has one dialog, and one of them is seen at a time
// (NotificationDialogManager).
class NotificationDialogBase : public Component {
    EXPOSE(NotificationDialogBase, Component, container, header, content, OnUIClickClose)
public:
    Ref<SceneObject> container;  // what pops up
    Ref<Label> header, content;

    virtual void Show();
    virtual void Close();  // the next one may come
    virtual void OnUIClickClose() { Close(); }
    void AutoClose(float p_delay);

    // A key of a text, or the text itself.
    void SetHeader(const std::string& p_key);
    void SetContent(const std::string& p_key);
};

// A dialog that shows its entries one after the other.
template <class T> class NotificationDialogList : public NotificationDialogBase {
    EXPOSE(NotificationDialogList, NotificationDialogBase)
public:
    void Show(const std::vector<T>& p_entries) {
        entries.insert(entries.end(), p_entries.begin(), p_entries.end());
        ShowNextItem();
    }
    void Close() override {
        if (entries.empty()) return NotificationDialogBase::Close();
        constexpr float BETWEEN = 0.3f;
        object().SetActive(false);
        CancelCalls();
        CallLater(BETWEEN, Call<&NotificationDialogList::ShowNextItem>(this));
    }

protected:
    virtual void ShowItem(const T& p_entry) = 0;

    std::vector<T> entries;  // that have not been shown yet

private:
    void ShowNextItem() {
        if (entries.empty()) return Close();
        const T entry = entries.front();
        entries.erase(entries.begin());
        NotificationDialogBase::Show();
        ShowItem(entry);
    }
};

}  // namespace game
