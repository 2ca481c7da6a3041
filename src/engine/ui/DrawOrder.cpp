#include "engine/ui/DrawOrder.h"

#include <algorithm>
#include <memory>
#include <unordered_map>
#include <unordered_set>

#include "engine/ui/Scrolling.h"

namespace engine {

namespace {

// The contents of a panel, which are sorted as a group.
struct Pile {
    struct Item {
        float z;
        int depth;
        const std::vector<Component*>* components;
        std::unique_ptr<Pile> panel;  // the contents, if the entry is a nested panel
    };
    std::vector<Item> items;

    void Take(std::vector<Component*>& p_list) {
        std::ranges::stable_sort(
            items, [](const Item& p_one, const Item& p_other) { return p_one.z != p_other.z ? p_one.z > p_other.z : p_one.depth < p_other.depth; });
        for (const Item& item : items)
            if (item.panel) item.panel->Take(p_list);
            else p_list.insert(p_list.end(), item.components->begin(), item.components->end());
    }
};

class Sorter {
public:
    explicit Sorter(const std::vector<Component*>& p_components) {
        for (Component* component : p_components) {
            SceneObject& object = component->object();
            wanted[&object].push_back(component);
            for (Ref<SceneObject> above = object.parent(); above && wanted.try_emplace(above.Get()).second;) above = above->parent();
            if (dynamic_cast<const Renderer*>(component) && !dynamic_cast<const FlatRenderer*>(component)) continue;
            for (Ref<SceneObject> flat = &object; flat && flats.insert(flat.Get()).second;) flat = flat->parent();
        }
    }

    // Collects what has to be sorted. Visits only branches of the tree that contain some of it.
    void Gather(const SceneObject& p_object, Pile& p_pile, float p_z, int p_depth) const {
        for (const auto& child : p_object.children()) {
            const auto found = wanted.find(child.get());
            if (found == wanted.end()) continue;
            const bool isInModel = !flats.contains(&p_object);  // the parts of a model need no sorting, since the depth buffer hides them
            const float z = p_z + (isInModel ? 0 : child->localPosition().z);
            const Ref<Widget> widget = child->Get<Widget>();
            const int depth = widget && widget->depth != 0 ? widget->depth : p_depth;
            const bool isPanel = bool(child->Get<ClipPanel>());
            Pile* pile = &p_pile;
            if (isPanel) pile = p_pile.items.emplace_back(z, depth, nullptr, std::make_unique<Pile>()).panel.get();
            if (!found->second.empty()) pile->items.push_back({isPanel ? 0 : z, isPanel ? 0 : depth, &found->second, nullptr});
            Gather(*child, *pile, isPanel ? 0 : z, isPanel ? 0 : depth);
        }
    }

private:
    std::unordered_map<const SceneObject*, std::vector<Component*>> wanted;
    std::unordered_set<const SceneObject*> flats{&SceneObject::Scene()};  // objects that contain flat renderers
};

}  // namespace

void SortFromBottom(std::vector<Component*>& p_components) {
    const Sorter sorter(p_components);
    Pile all;
    sorter.Gather(SceneObject::Scene(), all, 0, 0);
    p_components.clear();
    all.Take(p_components);
}

}  // namespace engine
