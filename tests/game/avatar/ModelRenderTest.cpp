// Parts of a model replace each other, are attached to its bones and are colored.
#include "game/avatar/ModelRender.h"

#include <gmock/gmock.h>

#include "support/Make.h"

namespace game::model_render_test {

using enum ModelPartType;
using testing::ElementsAre;

// Dresses a small model and checks what ModelRender shows, hides, attaches and colors. Init gives
// it the parts of the body as defaults; AddPart then puts an instance of a template into one or
// more slots and covers what that part hides, and RemovePart uncovers it again. Part writes the
// templates, and Seen reads the outcome from the scene instead of from ModelRender's own records.
// Because several worn parts can cover the same default, the order of adding and removing is what
// many of the tests are about.
class ModelRenderTest : public testing::Test {
protected:
    // The body runs after the members are initialised, so model is already an instance whose
    // ModelInfo can be read.
    ModelRenderTest() { render.Init(model, model.Get<ModelInfo>()->parts); }

    // Returns a template, not a worn object, so a test can add the same one repeatedly. With the
    // default p_objects the surface is called Seen, which sets worn parts apart from those of the
    // body in the lists of names.
    static Ref<SceneObject> Part(const std::string& p_part, const std::string& p_objects = R"("/Seen": { "MeshRenderer": {} })") {
        return &Templates::Parse("Part", Text("{ ", p_objects, R"(, "ModelPartInfo": { "part": )", p_part, " } }"));
    }
    // Returns the names of the visible parts of the body.
    std::vector<std::string> Seen() const {
        std::vector<std::string> names;
        // Goes through direct children only, in scene order, so the body's parts come before worn
        // ones. What hangs on a bone lies deeper and is not listed.
        for (const auto& child : model.children())
            if (child->isActiveSelf() && child->Get<SurfaceRenderer>()) names.push_back(child->name);
        return names;
    }
    // Falls back to black when the material has no such color, so black here also stands for
    // "never set".
    static Color ColorOf(const ModelPart& p_part, const char* p_name) {
        return p_part.renderers[0]->GetInChildren<SurfaceRenderer>()->OwnMaterial().GetColor(p_name, {0, 0, 0});
    }

    // The tests lean on small differences here: Tail has no Joint prefix, Scar starts inactive and
    // is marked hidden, and only Head and Body include skin.
    SceneObject& model = Templates::Parse("Model", R"({
        "/JointHips": { "/JointHead": { "at": [0, 1, 0] }, "/Tail": {} },
        "/Head": { "MeshRenderer": {} }, "/Body": { "MeshRenderer": {} }, "/Legs": { "MeshRenderer": {} }, "/Scar": { "active": false, "MeshRenderer": {} },
        "ModelInfo": { "parts": [
            { "type": "BONE", "renderers": ["JointHips"] },
            { "type": "HEAD", "renderers": ["Head"], "isIncludeSkin": true },
            { "type": "BODY", "renderers": ["Body"], "isIncludeSkin": true },
            { "type": "LEGS", "renderers": ["Legs"] },
            { "type": "FACE", "renderers": ["Scar"], "isHidden": true },
        ] },
    })")
                             .Instantiate();
    ModelRender render;
};

TEST_F(ModelRenderTest, ACoveredPartReturnsWhenItsLastCoverGoes) {
    const Ref<SceneObject> coat = Part(R"({ "type": "SHIRT", "hideParts": ["BODY", "LEGS"], "showParts": ["FACE"] })"),
                           trousers = Part(R"({ "type": "PANTS", "hideParts": ["LEGS"] })"), mask = Part(R"({ "type": "HEAD" })");
    ASSERT_TRUE(render.AddPart(coat) && render.AddPart(trousers) && render.AddPart(mask));
    // The three worn surfaces are there, and Scar shows because the coat asks for FACE. The mask
    // covers Head by taking its type, while Legs is covered twice, by coat and trousers.
    EXPECT_THAT(Seen(), ElementsAre("Scar", "Seen", "Seen", "Seen"));
    render.RemovePart(SHIRT);
    render.RemovePart(HEAD);
    Frame::Run(0);
    // Without the coat, Body returns and Scar is hidden again. Legs stays away because the
    // trousers still cover it; the remaining Seen is theirs.
    EXPECT_THAT(Seen(), ElementsAre("Head", "Body", "Seen"));
    render.RemovePart(PANTS);
    Frame::Run(0);
    EXPECT_THAT(Seen(), ElementsAre("Head", "Body", "Legs"));
}

// The armor's hideParts must work on a shirt added later as well as on one already worn. The shirt
// keeps its slot while hidden, so the lambda can look it up at any point.
TEST_F(ModelRenderTest, WornThingsHideOthersInAnyOrder) {
    const Ref<SceneObject> armor = Part(R"({ "type": "ARMOR", "hideParts": ["SHIRT"] })"), shirt = Part(R"({ "type": "SHIRT" })");
    const auto isShirtSeen = [&] { return render.GetPart(SHIRT)->renderers[0]->isActiveSelf(); };
    render.AddPart(armor);
    render.AddPart(shirt);
    EXPECT_FALSE(isShirtSeen());
    render.RemovePart(ARMOR);
    EXPECT_TRUE(isShirtSeen());
    render.AddPart(armor);
    EXPECT_FALSE(isShirtSeen());
}

TEST_F(ModelRenderTest, GroupsFillSeveralSlots) {
    const Ref<SceneObject> hair = Part(R"({ "type": "HAIR" })"), hat = Part(R"({ "type": "HEAD_ACCESSORY" })"),
                           hood = Part(R"({ "type": "HAIR", "allParts": ["HAIR", "HEAD_ACCESSORY"] })"),
                           helmet = Part(R"({ "type": "HAIR", "allParts": ["HAIR", "HEAD_ACCESSORY"], "isAllowSinglePartReplace": false })");
    render.AddPart(hair);
    render.AddPart(hat);
    // One part now fills both slots, in place of the separate hair and hat, and therefore adds a
    // single Seen.
    const auto worn = render.AddPart(hood);
    EXPECT_EQ(render.GetPart(HAIR), worn);
    EXPECT_EQ(render.GetPart(HEAD_ACCESSORY), worn);
    EXPECT_THAT(Seen(), ElementsAre("Head", "Body", "Legs", "Seen"));
    // Plain hair may replace this group. The group then leaves as a whole, so the slot for the
    // head accessory is empty although nothing was put there.
    EXPECT_TRUE(render.AddPart(hair));
    EXPECT_FALSE(render.IsHasPart(HEAD_ACCESSORY));

    // With isAllowSinglePartReplace off, a part for just one of the slots is refused and the
    // helmet stays.
    const auto firm = render.AddPart(helmet);
    EXPECT_FALSE(render.AddPart(hair));
    EXPECT_EQ(render.GetPart(HAIR), firm);
    EXPECT_NE(render.AddPart(hood), firm);
    // Naming one slot of a group frees the others too, so nothing is left in parts.
    render.RemovePart(HEAD_ACCESSORY);
    EXPECT_TRUE(render.parts.empty());
}

TEST_F(ModelRenderTest, APartOfTheBodyWithSeveralSlotsReturnsWhenAllAreFree) {
    // The copied part refers to the same scene objects as the default, so its renderers can be
    // watched after it is registered with two slots.
    const auto legs = std::make_shared<ModelPart>(*render.GetDefaultPart(LEGS));
    legs->allParts = {LEGS, PANTS};
    render.AddDefaultRenderer(legs);
    for (const char* slot : {"LEGS", "PANTS"}) render.AddPart(Part(Text(R"({ "type": ")", slot, "\" }")));
    for (const ModelPartType slot : {LEGS, PANTS}) {
        // In the first round both slots are taken, in the second only PANTS. One occupied slot is
        // enough to keep the legs hidden.
        EXPECT_FALSE(legs->renderers[0]->isActiveSelf()) << NameOf(slot);
        render.RemovePart(slot);
    }
    EXPECT_TRUE(legs->renderers[0]->isActiveSelf());
}

TEST_F(ModelRenderTest, ReplacesAndShowsOnlyWhenAskedTo) {
    const Ref<SceneObject> mask = Part(R"({ "type": "HEAD" })"), hood = Part(R"({ "type": "HAIR", "allParts": ["HAIR", "HEAD_ACCESSORY"] })");
    EXPECT_FALSE(render.AddPart(hood, nullptr, false)) << "a group asks for it even where nothing is worn";
    // The third argument allows replacing, the fourth showing. With both off, the mask takes the
    // free slot unseen and Head is not covered. The next attempt without replacing fails because
    // the slot is now taken.
    const auto unseen = render.AddPart(mask, nullptr, false, false);
    ASSERT_TRUE(unseen);
    EXPECT_THAT(Seen(), ElementsAre("Head", "Body", "Legs"));
    EXPECT_FALSE(render.AddPart(mask, nullptr, false));

    const auto worn = render.AddPart(mask);
    // Removing by part must compare the part, not just its slot: unseen was replaced by worn,
    // which has to stay.
    render.RemovePart(unseen);
    EXPECT_EQ(render.GetPart(HEAD), worn);
    // With false as second argument the slot is freed but the scene is left alone: the mask's
    // surface remains and Head does not come back.
    render.RemovePart(worn, false);
    Frame::Run(0);
    EXPECT_FALSE(render.IsHasPart(HEAD));
    EXPECT_THAT(Seen(), ElementsAre("Body", "Legs", "Seen"));
    EXPECT_TRUE(mask->Find("Seen")) << "the template is whole";

    const auto group = render.AddPart(hood);
    // With false as third argument only HAIR is given up. The group keeps its other slot but is no
    // longer rendered.
    render.RemovePart(HAIR, true, false);
    Frame::Run(0);
    EXPECT_EQ(render.GetPart(HEAD_ACCESSORY), group);
    EXPECT_FALSE(render.IsHasPart(HAIR) || group->isRendered());
}

TEST_F(ModelRenderTest, APartThatIsNotShownCoversNothing) {
    const auto coat = render.AddPart(Part(R"({ "type": "BODY", "hideParts": ["LEGS"] })"), nullptr, true, false);
    ASSERT_TRUE(render.AddPart(Part(R"({ "type": "LEGS", "name": "Boots" })")));
    EXPECT_THAT(Seen(), ElementsAre("Head", "Body", "Seen"));
    // Showing the coat covers Body and the boots, so the one Seen left is the coat's. The second
    // call must not count as a second cover, or the single RemoveRenderer below would not bring
    // Body and boots back.
    for (int i = 0; i < 2; ++i) render.AddRenderer(*coat);
    EXPECT_THAT(Seen(), ElementsAre("Head", "Seen")) << "once";
    EXPECT_FALSE(render.AddPart(*coat)) << "it is worn already";
    render.RemoveRenderer(*coat);
    Frame::Run(0);
    EXPECT_THAT(Seen(), ElementsAre("Head", "Body", "Seen"));
    EXPECT_EQ(render.GetPart(BODY), coat);

    ModelRender other;
    SceneObject& twin = model.Instantiate();
    // The twin gets no default parts, so whatever is found in its slots comes from AddParts.
    other.Init(twin, {});
    EXPECT_TRUE(other.AddParts({render.GetPart(LEGS), coat})) << "what one model wears can be put on another, shown or not";
    for (const ModelPartType place : {LEGS, BODY}) EXPECT_TRUE(other.GetPart(place)->renderers.at(0)->IsBelow(twin));
}

TEST_F(ModelRenderTest, PartsHangOnTheBonesOfTheModel) {
    // The object JOINTHEAD finds the bone JointHead despite its case and takes the part's name.
    // Its own height of 0.5 is added to the bone's 1, which gives 1.5.
    const auto hat = render.AddPart(Part(R"({ "type": "HEAD_ACCESSORY", "name": "Hat", "renderers": ["JOINTHEAD"] })",
                                         R"("/JOINTHEAD": { "at": [0, 0.5, 0], "MeshRenderer": {} })"));
    // Here JointHead is at the top of the template but below JointHips in the model: bones are
    // matched by name, not by path. The height is 1 + 0.2 = 1.2.
    const auto ears = render.AddPart(Part(R"({ "type": "EARS" })", R"("/JointHead": { "/Ears": { "at": [0, 0.2, 0], "MeshRenderer": {} } })"));
    const auto coat = render.AddPart(Part(R"({ "type": "SHIRT" })", R"(
        "/JointHips": { "/JointWing": {}, "/Tail": {} },
        "/Coat": { "SkinnedRenderer": { "bones": ["JointHips", "JointWing", "Tail"], "rootBone": "JointHips" } })"));
    EXPECT_EQ(hat->renderers[0]->name, "Hat");
    EXPECT_EQ(hat->renderers[0]->position(), (Vector3{0, 1.5f, 0}));
    EXPECT_EQ(ears->renderers[0]->position(), (Vector3{0, 1.2f, 0}));
    EXPECT_EQ(coat->renderers[0]->parent(), &model);
    const Ref<SceneObject> hips = model.Find("JointHips");
    // The list keeps its length and order, since the mesh addresses bones by index. JointWing is
    // not in the model and is left empty. Tail is left empty too, although the model has one;
    // PetModelRender does find it below.
    EXPECT_THAT(coat->renderers[0]->Get<SkinnedRenderer>()->bones, ElementsAre(hips, Ref<SceneObject>(), Ref<SceneObject>()));
    EXPECT_EQ(coat->renderers[0]->Get<SkinnedRenderer>()->rootBone, hips);
    EXPECT_EQ(coat->renderers.size(), 1u);

    PetModelRender pet;
    pet.Init(model, model.Get<ModelInfo>()->parts);
    EXPECT_TRUE(pet.FindBone("TAIL"));
}

// Compares two rules on one set of colors. UpdatePartColor writes the first color when a type
// names a single channel, so GREEN_COLOR puts red into _ColorG. UpdateHeadDecalRGBColor takes the
// color that belongs to the channel, so the same type puts green into _DecalG. With two or three
// channels both rules agree.
TEST_F(ModelRenderTest, ColorsGoToWhatIsWornAndToTheBody) {
    constexpr Color RED{1, 0, 0}, GREEN{0, 1, 0}, BLUE{0, 0, 1}, NONE_YET{0, 0, 0};
    using enum ModelPartSetColor;
    const struct {
        ModelPartSetColor type;
        bool isChanged;
        // For NONE and for the undefined value 9 the part stays untouched, while the face still
        // gets red in its first channel.
        Color part[3], face[3];  // in red, green and blue
    } cases[] = {
        {ModelPartSetColor::NONE, false, {NONE_YET, NONE_YET, NONE_YET}, {RED, NONE_YET, NONE_YET}},
        {RED_COLOR, true, {RED, NONE_YET, NONE_YET}, {RED, NONE_YET, NONE_YET}},
        {GREEN_COLOR, true, {NONE_YET, RED, NONE_YET}, {NONE_YET, GREEN, NONE_YET}},
        {BLUE_COLOR, true, {NONE_YET, NONE_YET, RED}, {NONE_YET, NONE_YET, BLUE}},
        {RED_GREEN_COLOR, true, {RED, GREEN, NONE_YET}, {RED, GREEN, NONE_YET}},
        {RED_BLUE_COLOR, true, {RED, NONE_YET, BLUE}, {RED, NONE_YET, BLUE}},
        {GREEN_BLUE_COLOR, true, {NONE_YET, GREEN, BLUE}, {NONE_YET, GREEN, BLUE}},
        {RGB_COLOR, true, {RED, GREEN, BLUE}, {RED, GREEN, BLUE}},
        {static_cast<ModelPartSetColor>(9), false, {NONE_YET, NONE_YET, NONE_YET}, {RED, NONE_YET, NONE_YET}},
    };
    for (const auto& [type, isChanged, part, face] : cases) {
        ModelRender own;
        // A new copy for each row, because colors set by one row would otherwise still be there in
        // the next.
        SceneObject& copy = model.Instantiate();
        own.Init(copy, copy.Get<ModelInfo>()->parts);
        const auto worn = own.AddPart(Part(R"({ "type": "HEAD" })"));
        const ModelPartCustomColor color{type, HEAD, RED, GREEN, BLUE};
        EXPECT_EQ(own.UpdatePartColor(color), isChanged);
        own.UpdateHeadDecalRGBColor(color);
        // The default head is covered by the worn one but must be colored as well, so that it is
        // right when it reappears.
        for (const auto& colored : {worn, own.GetDefaultPart(HEAD)})
            for (int i = 0; i < 3; ++i) {
                EXPECT_EQ(ColorOf(*colored, Text("_Color", "RGB"[i]).c_str()), part[i]) << static_cast<int>(type) << " " << i;
                EXPECT_EQ(ColorOf(*colored, Text("_Decal", "RGB"[i]).c_str()), face[i]) << static_cast<int>(type) << " " << i;
            }
    }
    // SHOES is neither worn nor part of this body, so there is nothing to color and the call says
    // so.
    EXPECT_FALSE(render.UpdatePartRedColor(SHOES, RED));
    // Skin color reaches Body, which includes skin, and passes over Legs, which does not.
    render.UpdateSkinRedColor(BLUE);
    EXPECT_EQ(ColorOf(*render.GetDefaultPart(BODY), "_ColorR"), BLUE);
    EXPECT_EQ(ColorOf(*render.GetDefaultPart(LEGS), "_ColorR"), NONE_YET);
}

}  // namespace game::model_render_test
