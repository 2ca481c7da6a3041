#pragma once

#include <vector>

#include "engine/ui/Label.h"
#include "game/ui/BasePanel.h"
#include "game/world/ui/photo/PhotoStorage.h"
#include "game/world/ui/photo/PolaroidFilm.h"

namespace game {

// The album as a strip of prints: the selected one large in the middle, its neighbours smaller behind it. Only the photos in sight have
// cards and are decoded, so an album of any size opens at once.
class PolaroidGalleryPanel : public BasePanel {
    EXPOSE(PolaroidGalleryPanel, BasePanel, maxItem, itemPrefab, highlight, lblPosition, controls, emptyState, PanLeft, PanRight)
public:
    using Photo = Shared<PolaroidFilmData>;

    int maxItem = 0;              // the maximum number of photos; 0 for any number
    Ref<SceneObject> itemPrefab;  // a PolaroidFilm; cards appear beside it
    Ref<Widget> highlight;        // the frame around the selected card
    Ref<Label> lblPosition;
    Ref<SceneObject> controls, emptyState;  // shown when there are photos, and when there are none

    std::vector<Photo> items;
    Photo SelectedItem;
    std::vector<Ref<PolaroidFilm>> polaroidFilms;
    bool isDeleting = false;

    void Reset();  // reads the album anew, and selects the second photo
    void DisableItems();

    void PanRight();
    void PanLeft();
    void OnSelectItem(const Shared<Record>& p_photo);
    Photo GetNextItem() const;  // both wrap around
    Photo GetPreviousItem() const;
    void DeleteItem();  // the selected photo's file, for good

    void OnFrame() override;

private:
    int count() const { return static_cast<int>(items.size()); }
    int IndexOf(const Shared<Record>& p_photo) const;  // count() when it is not listed
    void SelectNear(int p_index);                      // the photo at that index, or the last one
    Ref<PolaroidFilm> FindCard(const Photo& p_photo) const;

    void ArrangePhoto();
    void AddItem(const Photo& p_photo);
    void PlaceCard(PolaroidFilm& p_card, int p_index);
    void RemoveCard(PolaroidFilm& p_card);
    void DropDamagedPhotos();
    Routine DismissSelectedCard();

    float scroll = 0;  // the index that is in the middle; it eases towards the selected one
};

}  // namespace game
