#include "game/progression/chat/ChatMessageBubble.h"

#include <algorithm>
#include <vector>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Sprite.h"
#include "game/data/ItemManager.h"
#include "game/progression/chat/ChatManager.h"

namespace game {

REGISTER(ChatMessageBubble)

static std::vector<Ref<const ChatMessageBubble>> bubbles;  // of everybody who has said something, the latest speaker last

void ChatMessageBubble::ShowMessage(const std::string& p_message) {
    SetText(p_message);
    AutoResizeBubble();
    Show(true);
    Arrange(object());
    finalRise = 0;
    AutoClose(SECONDS_SHOWN);
}

void ChatMessageBubble::ShowMessage(const Shared<ChatVO>& p_chat) {
    if (!p_chat) return;
    if (p_chat->isEmoji) {
        ShowEmoticon(p_chat->message);
        return;
    }
    if (lastEmo) lastEmo->Destroy();
    ShowMessage(ChatManager::ParseEmoticonMessage(p_chat->message));
}

// Shows an emoticon in place of the bubble, until the next message.
Ref<SceneObject> ChatMessageBubble::ShowEmoticon(const std::string& p_id) {
    if (lastEmo) lastEmo->Destroy();
    Hide();
    const Shared<EmoticonVO> emoticon = ItemManager::GetEmoticon(p_id);
    if (!emoticon || !emoticon->bubbleTemplate) return nullptr;
    SceneObject& shown = emoticon->bubbleTemplate->Instantiate(*object().parent());
    shown.SetLocalPlace(object().localPosition(), {}, Vector3::ONE * emojiScale);
    shown.SetLayer(object().layer, SceneObject::Below::ALL);
    shown.SetActive(true);
    if (const Ref<Sprite> icon = shown.GetInChildren<Sprite>()) icon->spriteName = emoticon->icon;
    lastEmo = &shown;
    BecomeNewest();
    return lastEmo;
}

// Adapts the width of the bubble to the text.
void ChatMessageBubble::AutoResizeBubble() {
    txtContent->size = {};
    if (txtContent->Measure().x <= maxWidth) return;
    txtContent->SetWidth(maxWidth);
    txtContent->SetWidth(txtContent->paragraph().size.x);
}

void ChatMessageBubble::AutoClose(float p_delay) {
    const auto hide = Call<&ChatMessageBubble::Hide>(this);
    CancelCall(hide);
    CallLater(p_delay, hide);
}

void ChatMessageBubble::BecomeNewest() {
    std::erase_if(bubbles, [this](const Ref<const ChatMessageBubble>& p_bubble) { return !p_bubble || p_bubble == this; });
    bubbles.emplace_back(this);
}

void ChatMessageBubble::OnDisable() {
    SetRise(0);
    finalRise = riseSpeed = 0;
}

void ChatMessageBubble::OnConstraint() {
    constexpr float SECONDS = 0.2f;
    if (const Ref<Camera> camera = Camera::Main()) FindFreePlace(*camera);
    if (rise != finalRise) SetRise(SmoothDamp(rise, finalRise, riseSpeed, SECONDS, 1e9f, Clock::delta()));
}

// Until the next message the bubble does not sink back, so that it keeps still while people walk past each other. Only where there is no room above
// the others, it covers them until they close.
void ChatMessageBubble::FindFreePlace(const Camera& p_camera) {
    constexpr float GAP = 0.015f;  // of the screen's height
    const Rectangle own = FindOnScreen(p_camera);
    if (own.height() <= 0) return;
    std::vector<Rectangle> older;
    for (auto other = bubbles.begin(); *other != this; ++other)
        if (const Rectangle place = *other ? (*other)->FindOnScreen(p_camera) : Rectangle(); place.height() > 0) older.push_back(place);
    std::ranges::sort(older, {}, &Rectangle::bottom);
    float up = 0;
    for (const Rectangle& other : older)
        if (own.left < other.right && own.right > other.left && own.bottom + up < other.top && own.top + up > other.bottom)
            up = other.top + GAP - own.bottom;
    const float highest = finalRise > 0 ? 1 : 1 - GAP;  // or it would go up and down at the edge of the screen
    finalRise = own.top + up > highest ? 0 : finalRise + up / own.height() * chatBubble->place().height();
}

// Returns where the bubble will have risen to, or where its emoticon is, with the screen from 0 to 1; nothing if it is hidden or too near to be seen.
Rectangle ChatMessageBubble::FindOnScreen(const Camera& p_camera) const {
    const Ref<Widget> shown = object().isActive() ? chatBubble : lastEmo ? lastEmo->GetInChildren<Sprite>() : nullptr;
    if (!shown || !shown->object().isActive()) return {};
    const Rectangle place = shown->place();
    const auto find = [&](float p_x, float p_y) { return p_camera.WorldToViewport(shown->object().ToWorld({p_x, p_y + finalRise - rise, 0})); };
    const Vector3 first = find(place.left, place.bottom);
    Bounds seen{first, first};
    for (const Vector3& corner : {find(place.right, place.bottom), find(place.right, place.top), find(place.left, place.top)}) seen.Include(corner);
    return seen.min.z < p_camera.nearest ? Rectangle() : Rectangle{seen.min.x, seen.min.y, seen.max.x, seen.max.y};
}

void ChatMessageBubble::SetRise(float p_rise) {
    object().SetLocalPosition(object().localPosition() + Vector3::UP * (p_rise - rise));
    rise = p_rise;
}

}  // namespace game
