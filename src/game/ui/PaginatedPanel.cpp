/*
 * Keeps a row of pages made from one template and moves a scroll view between them. AddPage,
 * RemovePage, Next and Previous go through ShowPage, which limits the number, scrolls and updates
 * the text; EventCenterPage works the opposite way and adopts the page that the player has
 * scrolled to.
 */
#include "game/ui/PaginatedPanel.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(PaginatedPanel)

void PaginatedPanel::Init() {
    // The prefab itself is not a page; AddPage activates its copies.
    if (pagePrefab) pagePrefab->SetActive(false);
    SetPageText();
    if (const Ref<CenterOnChild> pages = grid ? grid->object().Get<CenterOnChild>() : nullptr)
        pages->EventCenter.Add(Call<&PaginatedPanel::EventCenterPage>(this));
    Parent::Init();
}

void PaginatedPanel::SetPageText() {
    if (lblPage) lblPage->text = Text(currentPage, "/", pageCount());
    if (pager) pager->SetActive(pageCount() > 1);
}

void PaginatedPanel::AddPage() {
    SceneObject& object = pagePrefab->Instantiate(grid->object());
    object.SetActive(true);
    grid->Arrange();
    const Ref<BasePageContainer> page = object.Get<BasePageContainer>();
    page->Init();
    page->onSelectItemCallback = Call<&PaginatedPanel::OnSelectItem>(this);
    pageContainers.push_back(page);
    ShowPage(currentPage);
}

void PaginatedPanel::RemovePage() {
    if (pageContainers.empty()) return;
    pageContainers.back()->object().Destroy();
    pageContainers.pop_back();
    // Only after the page has left the list does pageCount exclude it, so that ShowPage can step
    // back from it.
    ShowPage(currentPage);
}

void PaginatedPanel::ClearPages() {
    for (BasePageContainer& page : LiveList(pageContainers)) page.ClearPage();
}

void PaginatedPanel::ShowPage(int p_page) {
    // Without pages the range is 0 to 0, with three pages 1 to 3.
    const int page = std::clamp(p_page, std::min(1, pageCount()), pageCount());
    // Page 0 counts as 1, so adding the first page does not scroll. From 1 to 3 at a step of 600,
    // the view moves by -1200.
    const int steps = std::max(1, page) - std::max(1, currentPage);
    if (scrollView && steps != 0) scrollView->Move({-step * static_cast<float>(steps), 0});
    currentPage = page;
    SetPageText();
    if (const Ref<CenterOnChild> pages = grid ? grid->object().Get<CenterOnChild>() : nullptr; pages && page > 0)
        pages->centered = &pageContainers[static_cast<std::size_t>(page - 1)]->object();
}

// Updates the page number after the player has scrolled to another page.
void PaginatedPanel::EventCenterPage(SceneObject& p_page) {
    const auto found =
        std::ranges::find_if(pageContainers, [&](const auto& p_container) { return p_container && &p_container->object() == &p_page; });
    if (found == pageContainers.end()) return;
    currentPage = static_cast<int>(found - pageContainers.begin()) + 1;
    SetPageText();
}

}  // namespace game
