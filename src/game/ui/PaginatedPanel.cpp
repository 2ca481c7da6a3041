#include "game/ui/PaginatedPanel.h"

#include <algorithm>

#include "engine/object/Register.h"

namespace game {

REGISTER(PaginatedPanel)

void PaginatedPanel::Init() {
    if (pagePrefab) pagePrefab->SetActive(false);
    SetPageText();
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
    ShowPage(currentPage);
}

void PaginatedPanel::ClearPages() {
    while (!pageContainers.empty()) RemovePage();
}

void PaginatedPanel::ShowPage(int p_page) {
    const int page = std::clamp(p_page, std::min(1, pageCount()), pageCount());
    const int steps = std::max(1, page) - std::max(1, currentPage);
    if (scrollView && steps != 0) scrollView->Move({-step * static_cast<float>(steps), 0});
    currentPage = page;
    SetPageText();
}

}  // namespace game
