/*
 * Checks when scenes replace each other, what survives a switch or a failed load, and how text
 * files are found by name. The tests write their own assets first. A requested scene takes over at
 * the end of a frame, so they run frames between asking and looking. A component and an event
 * handler append to one shared string, which shows the order of their calls.
 */
#include "engine/resources/Scenes.h"

#include <gtest/gtest.h>

#include "engine/object/Register.h"
#include "engine/resources/Texts.h"
#include "support/Errors.h"
#include "support/Make.h"
#include "support/OwnAssets.h"

namespace engine {

namespace {

std::string told;

class Mourner : public Component {
    EXPOSE(Mourner, Component)
public:
    void OnStart() override { told += "start "; }
    void OnDestroy() override {
        told += "destroy ";
        // Makes an object while its scene is being taken down, which must not end up in the next
        // one.
        SceneObject::Make("Memorial");
    }
};
REGISTER(Mourner)

std::vector<std::string> TopNames() {
    std::vector<std::string> names;
    for (const auto& object : SceneObject::Scene().children()) names.push_back(object->name);
    return names;
}

class ScenesTest : public OwnAssets {
protected:
    ScenesTest() {
        // The position in this list is the number of a scene, so Second is 1.
        Files::Write("assets/Scenes.json", R"(["First", "Second"])");
        Files::Write("assets/Scenes/First.json", R"({ "/Door": { "Mourner": {} }, "/Hidden": { "active": false } })");
        Files::Write("assets/Scenes/Second.json", R"({ "/House": {} })");
        // The misspelled component is on the second line, which the error message has to name.
        Files::Write("assets/Scenes/Faulty.json", "{\n\"/House\": { \"Mornur\": {} } }");
    }
};

TEST_F(ScenesTest, SwitchAtTheEndOfTheFrame) {
    // Kept objects outlive the switch, unlike the cover.
    SceneObject::Make("Music").isKept = true;
    SceneObject::Make("Cover");
    Scenes::EventLoaded.Add([](const std::string& p_name) { told += p_name + " "; });
    Scenes::Load("First");
    EXPECT_EQ(TopNames(), (std::vector<std::string>{"Music", "Cover"}));
    Frame::Run(0);
    EXPECT_EQ(TopNames(), (std::vector<std::string>{"Music", "Door", "Hidden"}));
    // Components of the new scene start in the frame after the switch, so the event comes before
    // them.
    Frame::Run(0);
    EXPECT_EQ(told, "First start ");

    const auto loading = Scenes::LoadInBackground("Second");
    // While it is held, a background load stops at 0.9 and the old scene stays, however many
    // frames pass.
    loading->isHeld = true;
    RunFrames(5, 0);
    EXPECT_EQ(loading->progress, 0.9f);
    EXPECT_EQ(Scenes::active(), "First");
    loading->isHeld = false;
    Frame::Run(0);
    EXPECT_TRUE(loading->isDone && loading->progress == 1);
    EXPECT_EQ(told, "First start destroy Second ");
    EXPECT_EQ(TopNames(), (std::vector<std::string>{"Music", "House"})) << "what the old scene makes as it goes, goes with it";
    EXPECT_EQ(Scenes::NumberOf("Second"), 1);
}

TEST_F(ScenesTest, AFailedLoadKeepsTheCurrentScene) {
    Scenes::Load("Second");
    Frame::Run(0);
    // An unknown name fails at the call, in the background as well.
    EXPECT_THROW(Scenes::Load("Nowhere"), std::runtime_error);
    EXPECT_THROW(Scenes::LoadInBackground("Nowhere"), std::runtime_error);
    // The second attempt has to fail in the same way, so the first one must leave nothing half
    // loaded behind.
    for (int i = 0; i < 2; ++i) {
        try {
            Scenes::Load("Faulty");
            FAIL();
        } catch (const DataError& error) {
            EXPECT_STREQ(error.what(), "assets/Scenes/Faulty.json:2: /House/Mornur: there is no such component class");
        }
    }
    const Errors errors;
    // Errors within the file do not reach the caller here. They are reported once, and the load is
    // marked as failed.
    const auto loading = Scenes::LoadInBackground("Faulty");
    RunFrames(3, 0);
    EXPECT_TRUE(loading->isFailed && !loading->isDone);
    EXPECT_EQ(errors.lines.size(), 1u);
    const auto replaced = Scenes::LoadInBackground("Second");
    // A newer request replaces the one in the background, which then counts as failed.
    Scenes::Load("First");
    RunFrames(3, 0);
    EXPECT_TRUE(replaced->isFailed);
    EXPECT_EQ(Scenes::active(), "First");
}

using TextsTest = OwnAssets;

TEST_F(TextsTest, AreFoundWithoutTheirEndings) {
    // The length is given because the text would otherwise end at its zero byte.
    Files::Write("assets/Texts/Terrain/Hill_1.data.bytes", std::string("\0\xFF", 2));
    Files::Write("assets/Texts/Terrain/en.json", "{}");
    Files::Write("assets/Texts/Terrain/en.old.json", "old");
    // Just the last ending may be left out; the dot before it belongs to the name. So "en" does
    // not find en.old.json, and the beginning of a name is not enough.
    EXPECT_EQ(Texts::Find("Terrain/Hill_1.data"), std::string("\0\xFF", 2));
    EXPECT_EQ(Texts::Find("Terrain/en"), "{}");
    EXPECT_EQ(Texts::Find("Terrain/en.json"), "{}");
    EXPECT_EQ(Texts::Find("Terrain/Hill"), std::nullopt);
    EXPECT_EQ(Texts::Find("Nowhere/Hill"), std::nullopt);
    EXPECT_EQ(Texts::List("Terrain"), (std::vector<std::string>{"Terrain/Hill_1.data.bytes", "Terrain/en.json", "Terrain/en.old.json"}));
}

}  // namespace

}  // namespace engine
