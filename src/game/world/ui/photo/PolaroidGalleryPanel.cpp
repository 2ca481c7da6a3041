#include "game/world/ui/photo/PolaroidGalleryPanel.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/data/Find.h"
#include "engine/input/Input.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(PolaroidGalleryPanel)

static constexpr int CARDS_PER_SIDE = 3;
static constexpr int SELECTED_CARD_DEPTH = 100;

void PolaroidGalleryPanel::Reset() {
    DisableItems();
    items = PhotoStorage::GetFilmDatas();
    if (maxItem > 0 && count() > maxItem) items.resize(maxItem);
    scroll = 0;
    SelectNear(0);
    PanRight();
    ArrangePhoto();
}

void PolaroidGalleryPanel::DisableItems() {
    StopRoutines();
    while (!polaroidFilms.empty()) RemoveCard(*polaroidFilms.back());
    items.clear();
    SelectedItem = nullptr;
    isDeleting = false;
}

// ---- Selection

void PolaroidGalleryPanel::PanRight() {
    Audio::Play("oru_gallery_toggle");
    OnSelectItem(GetNextItem());
}

void PolaroidGalleryPanel::PanLeft() {
    Audio::Play("oru_gallery_toggle");
    OnSelectItem(GetPreviousItem());
}

void PolaroidGalleryPanel::OnSelectItem(const Shared<Record>& p_photo) {
    if (const int index = IndexOf(p_photo); index < count() && !isDeleting) SelectedItem = items[index];
}

void PolaroidGalleryPanel::SelectNear(int p_index) { SelectedItem = items.empty() ? nullptr : items[std::min(p_index, count() - 1)]; }

PolaroidGalleryPanel::Photo PolaroidGalleryPanel::GetNextItem() const {
    return items.empty() ? nullptr : items[(IndexOf(SelectedItem) + 1) % count()];
}

PolaroidGalleryPanel::Photo PolaroidGalleryPanel::GetPreviousItem() const {
    return items.empty() ? nullptr : items[(IndexOf(SelectedItem) + count() - 1) % count()];
}

int PolaroidGalleryPanel::IndexOf(const Shared<Record>& p_photo) const {
    return static_cast<int>(std::ranges::find_if(items, [&](const Photo& p_item) { return p_item.get() == p_photo.get(); }) - items.begin());
}

// ---- Film strip

void PolaroidGalleryPanel::OnFrame() {
    constexpr float EASING = 14;  // per second
    if (Input::IsDown(KeyCode::LEFT)) PanLeft();
    if (Input::IsDown(KeyCode::RIGHT)) PanRight();
    DropDamagedPhotos();
    const auto selected = static_cast<float>(IndexOf(SelectedItem));
    scroll = std::clamp(Lerp(scroll, selected, 1 - std::exp(-EASING * Clock::realDelta())), selected - CARDS_PER_SIDE, selected + CARDS_PER_SIDE);
    ArrangePhoto();
}

void PolaroidGalleryPanel::DropDamagedPhotos() {
    if (isDeleting) return;
    const int selected = IndexOf(SelectedItem);
    if (std::erase_if(items, [](const Photo& p_photo) { return p_photo->isDamaged; }) == 0) return;
    if (SelectedItem->isDamaged) SelectNear(selected);
}

void PolaroidGalleryPanel::ArrangePhoto() {
    const auto middle = static_cast<int>(std::lround(scroll));
    const int first = std::max(0, middle - CARDS_PER_SIDE), last = std::min(count() - 1, middle + CARDS_PER_SIDE);
    for (const Ref<PolaroidFilm>& card : std::vector(polaroidFilms))
        if (const int index = IndexOf(card->dataObject); index < first || index > last) RemoveCard(*card);
    for (int index = first; index <= last; ++index) {
        if (!FindCard(items[index])) AddItem(items[index]);
        if (!isDeleting || items[index] != SelectedItem) PlaceCard(*FindCard(items[index]), index);
    }
    highlight->object().SetActive(SelectedItem && !isDeleting);
    controls->SetActive(!items.empty());
    emptyState->SetActive(items.empty());
    lblPosition->text = Text(IndexOf(SelectedItem) + 1, " / ", count());
}

Ref<PolaroidFilm> PolaroidGalleryPanel::FindCard(const Photo& p_photo) const {
    return FindWhere(polaroidFilms, [&](const Ref<PolaroidFilm>& p_card) { return p_card->pfID == p_photo->id; });
}

void PolaroidGalleryPanel::AddItem(const Photo& p_photo) {
    const Ref<PolaroidFilm> card = itemPrefab->Instantiate(*itemPrefab->parent()).Get<PolaroidFilm>();
    card->ShowAndDisplay(nullptr);
    card->onSelectButton = Call<&PolaroidGalleryPanel::OnSelectItem>(this);
    card->pfID = p_photo->id;
    card->SetData(p_photo);
    polaroidFilms.push_back(card);
    PhotoStorage::LoadInBackground(p_photo);
}

// Cards shrink and crowd together towards the ends: 1.1 in the middle, then 0.9, 0.8, 0.7.
void PolaroidGalleryPanel::PlaceCard(PolaroidFilm& p_card, int p_index) {
    constexpr float FIRST_GAP = 300, GAP = 130;
    const float offset = static_cast<float>(p_index) - scroll, distance = std::abs(offset);
    const float near = std::min(distance, 1.f), far = distance - near;
    const Vector3 position{std::copysign(near * FIRST_GAP + far * GAP, offset), 0, 0}, scale = Vector3::ONE * (1.1f - near * 0.2f - far * 0.1f);
    p_card.object().SetLocalPlace(position, {}, scale);
    p_card.polaroidFrameSprite->depth = SELECTED_CARD_DEPTH - 2 * std::min(std::abs(p_index - IndexOf(SelectedItem)), SELECTED_CARD_DEPTH / 4);
    if (items[p_index]->texture)
        p_card.Show(std::exchange(items[p_index]->texture, nullptr));  // the card takes it, so that it is freed with the card
    if (items[p_index] != SelectedItem) return;
    highlight->object().SetLocalPlace(position, {}, scale);
    highlight->depth = SELECTED_CARD_DEPTH - 1;
}

void PolaroidGalleryPanel::RemoveCard(PolaroidFilm& p_card) {
    std::erase(polaroidFilms, Ref<PolaroidFilm>(&p_card));
    p_card.object().DestroyNow();
}

// ---- Deleting

// The file goes first, since the player may leave before the card has.
void PolaroidGalleryPanel::DeleteItem() {
    if (!SelectedItem || isDeleting) return;
    PhotoStorage::Delete(SelectedItem->filename);
    StartRoutine(DismissSelectedCard());
}

Routine PolaroidGalleryPanel::DismissSelectedCard() {
    scroll = static_cast<float>(IndexOf(SelectedItem));
    ArrangePhoto();
    isDeleting = true;
    FindCard(SelectedItem)->DisableItem();
    co_await Seconds(1);
    std::erase(items, SelectedItem);
    SelectNear(0);
    isDeleting = false;
}

}  // namespace game
