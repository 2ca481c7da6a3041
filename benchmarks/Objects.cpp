// The cost of scene objects and components, compared with the bare work.
#include <benchmark/benchmark.h>

#include "engine/object/Register.h"
#include "engine/object/Scheduler.h"

namespace engine {

namespace {

struct Countable {
    virtual ~Countable() = default;
    int count = 0;
};

class Counter : public Component, public Countable {
    EXPOSE(Counter, Component, step, name, friends)
public:
    int step = 1;
    std::string name = "counter";
    std::vector<Ref<Counter>> friends;

    void OnFrame() override { count += step; }
};
REGISTER(Counter)

class Special : public Counter {
    EXPOSE(Special, Counter)
};
REGISTER(Special)

class Other : public Component {
    EXPOSE(Other, Component)
};
REGISTER(Other)

// The same, written by hand for this purpose alone: a tree of objects with one component each.
struct BareComponent {
    virtual ~BareComponent() = default;
    virtual void OnFrame() { count += step; }

    int count = 0, step = 1;
    bool isOn = true;
    std::string name = "counter";
    std::vector<BareComponent*> friends;
};

struct BareObject {
    std::string name = "Part", tag;
    Vector3 position, scale;
    Quaternion rotation;
    std::vector<std::unique_ptr<BareComponent>> components;
    std::vector<std::unique_ptr<BareObject>> children;
};

std::unique_ptr<BareObject> MakeBare() {
    auto object = std::make_unique<BareObject>();
    object->components.push_back(std::make_unique<BareComponent>());
    return object;
}

void Clear() {
    SceneObject::Scene().DestroyChildren();
    Scheduler::DestroyMarked();
}

// ---- 10,000 frame steps

void FrameSteps(benchmark::State& p_state) {
    for (int i = 0; i < 10000; ++i) SceneObject::Make("Counter").Add<Counter>();
    Scheduler::RunStartSteps();
    for (auto _ : p_state) Scheduler::RunSteps(Step::FRAME);
    Clear();
}
BENCHMARK(FrameSteps)->Unit(benchmark::kMicrosecond);

void FrameStepsBare(benchmark::State& p_state) {
    std::vector<std::unique_ptr<BareObject>> objects;
    std::vector<BareComponent*> components;
    for (int i = 0; i < 10000; ++i) components.push_back(objects.emplace_back(MakeBare())->components[0].get());
    for (auto _ : p_state)
        for (BareComponent* component : components)
            if (component->isOn) component->OnFrame();
}
BENCHMARK(FrameStepsBare)->Unit(benchmark::kMicrosecond);

// ---- 2,000 copies of ten objects, made and destroyed

void Copies(benchmark::State& p_state) {
    SceneObject& original = SceneObject::Make("Original", SceneObject::Templates());
    original.Add<Counter>();
    for (int i = 1; i < 10; ++i) SceneObject::Make("Part", original).Add<Counter>().friends = {original.Get<Counter>()};
    for (auto _ : p_state) {
        for (int i = 0; i < 2000; ++i) original.Instantiate();
        Clear();
    }
    original.DestroyNow();
}
BENCHMARK(Copies)->Unit(benchmark::kMillisecond);

std::unique_ptr<BareObject> CopyBare(const BareObject& p_object, BareComponent* p_top) {
    auto copy = std::make_unique<BareObject>();
    copy->name = p_object.name;
    copy->tag = p_object.tag;
    copy->position = p_object.position;
    auto component = std::make_unique<BareComponent>();
    component->name = p_object.components[0]->name;
    component->step = p_object.components[0]->step;
    if (p_top) component->friends = {p_top};
    for (const auto& child : p_object.children) copy->children.push_back(CopyBare(*child, component.get()));
    copy->components.push_back(std::move(component));
    return copy;
}

void CopiesBare(benchmark::State& p_state) {
    const auto original = MakeBare();
    for (int i = 1; i < 10; ++i) original->children.push_back(MakeBare());
    for (auto _ : p_state) {
        std::vector<std::unique_ptr<BareObject>> copies;
        for (int i = 0; i < 2000; ++i) copies.push_back(CopyBare(*original, nullptr));
    }
}
BENCHMARK(CopiesBare)->Unit(benchmark::kMillisecond);

// ---- 100,000 look-ups of a component by its base class, and by an interface

template <class T> void LookUps(benchmark::State& p_state) {
    SceneObject& object = SceneObject::Make("Top");
    for (int i = 0; i < 3; ++i) object.Add<Other>();
    object.Add<Special>();
    for (auto _ : p_state)
        for (int i = 0; i < 100000; ++i) benchmark::DoNotOptimize(object.Get<T>());
    Clear();
}
BENCHMARK(LookUps<Counter>)->Unit(benchmark::kMicrosecond);
BENCHMARK(LookUps<Countable>)->Unit(benchmark::kMicrosecond);

void LookUpsBelow(benchmark::State& p_state) {
    SceneObject& object = SceneObject::Make("Top");
    for (int i = 0; i < 3; ++i) SceneObject::Make("Part", object).Add<Other>();
    SceneObject::Make("Part", object).Add<Special>();
    for (auto _ : p_state)
        for (int i = 0; i < 100000; ++i) benchmark::DoNotOptimize(object.GetInChildren<Counter>());
    Clear();
}
BENCHMARK(LookUpsBelow)->Unit(benchmark::kMicrosecond);

void LookUpsBare(benchmark::State& p_state) {
    BareObject object;
    for (int i = 0; i < 4; ++i) object.components.push_back(std::make_unique<BareComponent>());
    object.components.back()->step = 2;
    const auto isWanted = [](const auto& p_component) { return p_component->step == 2; };
    for (auto _ : p_state)
        for (int i = 0; i < 100000; ++i) benchmark::DoNotOptimize(std::ranges::find_if(object.components, isWanted)->get());
}
BENCHMARK(LookUpsBare)->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace engine
