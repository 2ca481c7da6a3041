// The cost of reading templates and asset records, each compared with reading the same text by hand.
#include <benchmark/benchmark.h>

#include "engine/data/Json.h"
#include "engine/object/Register.h"
#include "engine/object/Scheduler.h"
#include "engine/resources/Assets.h"
#include "engine/resources/Templates.h"

namespace engine {

namespace {

// A small component with one field of each kind that matters here: a text, a number and a
// reference to another object's component, which has to be looked up by name.
class Sign : public Component {
    EXPOSE(Sign, Component, text, size, target)
public:
    std::string text;
    float size = 1;
    Ref<Sign> target;
};
REGISTER(Sign)

struct Ware : Asset {
    EXPOSE(Ware, Asset, displayName, price, size, similar)
public:
    std::string displayName;
    int price = 0;
    Vector3 size;
    // Can name a record that comes later in the same text, so it cannot always be resolved in a
    // single pass.
    Shared<Ware> similar;
};
REGISTER(Ware)

// ---- 200 templates of ten objects

constexpr int TEMPLATES = 200;

// Writes a root and nine parts. The first line leaves the outer brace open for the parts, and the
// return closes it. Each part refers to Part1, and Part1 refers to itself.
std::string MakeTemplate() {
    std::string text = R"({ "Sign": { "text": "the first", "size": 2 })";
    for (int i = 1; i < 10; ++i)
        text +=
            Text(",\n\"/Part", i, "\": { \"at\": [", i, ", 2, 3], \"Sign\": { \"text\": \"some words\", \"size\": 1.5, \"target\": \"Part1\" } }");
    return text + " }";
}

void Templates200(benchmark::State& p_state) {
    const std::string text = MakeTemplate();
    for (auto _ : p_state) {
        for (int i = 0; i < TEMPLATES; ++i) Templates::Parse("Signs", text).Destroy();
        // Destroy leaves the removal to this call. It is inside the timed loop in both variants,
        // so the templates of one round do not pile up in the next.
        Scheduler::DestroyMarked();
    }
}
BENCHMARK(Templates200)->Unit(benchmark::kMillisecond);

// Reads one object and then, by calling itself, its children. The target comes last and is looked
// up among the siblings, so Part1 must be read before the others. The root has no target, and its
// parent is never searched.
void ReadBare(SceneObject& p_object, const Table& p_content) {
    const Table& fields = p_content.Get<Table>("Sign");
    auto& sign = p_object.Add<Sign>();
    sign.text = fields.Get<std::string>("text");
    sign.size = fields.Get<float>("size");
    // The root has no place of its own, so an absent entry is normal and leaves the position as it
    // is.
    if (const Value& at = p_content.Find("at"); !at.isAbsent()) {
        const auto numbers = at.As<std::vector<float>>();
        p_object.SetLocalPosition({numbers[0], numbers[1], numbers[2]});
    }
    // A leading slash marks a child, and the name follows it: "/Part3" becomes an object called
    // Part3.
    for (const auto& [name, value] : p_content)
        if (name[0] == '/') ReadBare(SceneObject::Make(name.substr(1), p_object), value.As<Table>());
    if (fields.Has("target")) sign.target = p_object.parent()->Find(fields.Get<std::string>("target"))->Get<Sign>();
}

void Templates200Bare(benchmark::State& p_state) {
    const std::string text = MakeTemplate();
    for (auto _ : p_state) {
        for (int i = 0; i < TEMPLATES; ++i) {
            SceneObject& object = SceneObject::Make("Signs", SceneObject::Templates());
            const Value content = ParseJson(text);
            ReadBare(object, content.As<Table>());
            object.Destroy();
        }
        Scheduler::DestroyMarked();
    }
}
BENCHMARK(Templates200Bare)->Unit(benchmark::kMillisecond);

// ---- 2,000 records

std::string MakeRecords() {
    // Each record is followed by a comma, even the last one, so the parser has to accept a comma
    // before the closing brace. Ware 1 refers to Ware 7, which comes later, and Ware 300 to Ware
    // 100, which comes earlier. As 7 and 2000 have no common factor, each record is referred to
    // exactly once.
    std::string text = "{";
    for (int i = 0; i < 2000; ++i)
        text += Text("\"Ware", i, R"(": { "Ware": { "displayName": "Something useful", "price": 25, "size": [1, 2, 3.5], "similar": "Wares/Ware)",
                     i * 7 % 2000, "\" } },\n");
    return text + "}";
}

void Records2000(benchmark::State& p_state) {
    const std::string text = MakeRecords();
    for (auto _ : p_state) Assets::Parse("Wares", text);
}
BENCHMARK(Records2000)->Unit(benchmark::kMillisecond);

void Records2000Bare(benchmark::State& p_state) {
    const std::string text = MakeRecords();
    for (auto _ : p_state) {
        const Value content = ParseJson(text);
        std::map<std::string, Shared<Ware>> wares;
        // Creates the records before filling them, so that the second loop can link to any of them
        // regardless of order.
        for (const auto& [id, record] : content.As<Table>()) (wares[id] = std::make_shared<Ware>())->id = id;
        for (const auto& [id, record] : content.As<Table>()) {
            const Table& fields = record.As<Table>().Get<Table>("Ware");
            Ware& ware = *wares[id];
            ware.displayName = fields.Get<std::string>("displayName");
            ware.price = fields.Get<int>("price");
            const auto numbers = fields.Get<std::vector<float>>("size");
            ware.size = {numbers[0], numbers[1], numbers[2]};
            // Cuts off the six characters of "Wares/", since the map is keyed by the bare id:
            // "Wares/Ware7" is found as Ware7.
            ware.similar = wares[fields.Get<std::string>("similar").substr(6)];
        }
    }
}
BENCHMARK(Records2000Bare)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace engine
