// The cost of opening the coin shop and of turning a page.
#include <benchmark/benchmark.h>

#include "HUD.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/ShopManager.h"
#include "game/shop/ShopCatalogPanel.h"
#include "game/shop/ShopCategoryPanel.h"
#include "game/ui/ItemPictures.h"

namespace game::shop_benchmark {

ShopCatalogPanel& OpenShop() {
    EventManager::DispatchEvent(WorldUIEventId::SHOW_SHOP, PanelState::SHOW);
    Frame::Run(0.02f);
    return *SceneObject::FindFirst<ShopCatalogPanel>();
}

void MakeShopHUD() {
    MakeHUD();
    ShopManager::Initialise();
    int count = 0;
    for (const Shared<ItemVO>& item : ItemManager::items.all())
        if (const auto entry = ShopManager::GetItemShop(item->id); entry && ++count % 10 == 0) entry->isFeatured = true;
    ItemPictures::Of(*ItemManager::GetItem("Food_Cake"));  // in a realm, item pictures have been used before
}

// From the event to the first frame, with a new shop each time. The templates are cached after the first one.
void OpenCoinShop(benchmark::State& p_state) {
    MakeShopHUD();
    for (auto _ : p_state) {
        ShopCatalogPanel& shop = OpenShop();
        p_state.PauseTiming();
        shop.object().DestroyNow();
        p_state.ResumeTiming();
    }
    DestroyHUD();
}
BENCHMARK(OpenCoinShop)->Unit(benchmark::kMillisecond)->Iterations(20);

// Turns the pages of the snacks, forwards and back.
void TurnShopPage(benchmark::State& p_state) {
    MakeShopHUD();
    ShopCatalogPanel& shop = OpenShop();
    shop.currentCategoryName = "Category_House";
    shop.ShowCategory();
    const auto list = static_cast<ShopCategoryTabsPanel&>(*shop.currentScreen).selectedList();
    for (auto _ : p_state) {
        if (list->currentPage == list->pageCount()) list->Previous();
        else list->Next();
        Frame::Run(0.02f);
    }
    DestroyHUD();
}
BENCHMARK(TurnShopPage)->Unit(benchmark::kMillisecond);

}  // namespace game::shop_benchmark
