#pragma once

#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Scrolling.h"
#include "game/ui/BasePageContainer.h"

namespace game {

// Shows records on pages side by side, one page at a time. It calls Init by itself.
class PaginatedPanel : public BasePanel {
    EXPOSE(PaginatedPanel, BasePanel, grid, scrollView, step, lblPage, pager, pagePrefab, Next, Previous)
public:
    Ref<Arrangement> grid;  // contains the pages
    Ref<ScrollView> scrollView;
    float step = 0;  // the distance between two pages
    Ref<Label> lblPage;
    Ref<SceneObject> pager;  // shown if there is more than one page
    Ref<SceneObject> pagePrefab;
    BasePageItem::Selected onSelectItem;

    int currentPage = 0;  // starts at 1; 0 without pages
    std::vector<Ref<BasePageContainer>> pageContainers;
    int pageCount() const { return static_cast<int>(pageContainers.size()); }

    // Distributes records over as many pages as they need.
    template <class T> void SetItems(const std::vector<Shared<T>>& p_items) {
        while (!pageContainers.empty()) RemovePage();
        AddPage();
        for (const Shared<T>& item : p_items) {
            if (pageContainers.back()->isFull()) AddPage();
            pageContainers.back().template As<PageContainer<T>>()->AddItem(item);
        }
    }

    void OnCreate() override { Init(); }
    void Init() override;
    virtual void LoadData() {}
    virtual void Next() { ShowPage(currentPage + 1); }
    virtual void Previous() { ShowPage(currentPage - 1); }
    virtual void SetPageText();
    virtual void AddPage();
    virtual void RemovePage();  // removes the last page
    virtual void ClearPages();  // removes the cards of all pages
    virtual void OnSelectItem(const Shared<Record>& p_data) { onSelectItem(p_data); }

protected:
    void ShowPage(int p_page);  // clamps the number to the existing pages

private:
    void EventCenterPage(SceneObject& p_page);
};

}  // namespace game
