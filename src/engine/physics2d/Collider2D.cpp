/*
 * Reports overlaps between 2D shapes by mirroring each enabled collider as a sensor body in one
 * shared Box2D world. Moves and changes only put a collider on the `marked` list. StepAll then
 * brings the marked bodies up to date through Update, steps the world, gathers the touching pairs
 * and hands them to NotifyContacts with those of the step before. A body is rebuilt when its
 * shape, scale, layer or bearer changes, and otherwise just placed anew.
 */
#include "engine/physics2d/Collider2D.h"

#include <box2d/box2d.h>

#include "engine/object/Register.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/Physics.h"
#include "engine/physics2d/RigidBody2D.h"

namespace engine {

REGISTER(Collider2D)
REGISTER(BoxCollider2D)
REGISTER(CircleCollider2D)

struct Collider2D::Shape {
    std::unique_ptr<b2Shape> shape;
};

struct Collider2D::State {
    explicit State(unsigned p_id) : id(p_id) {}

    const unsigned id;        // counts up, so that touches are reported in the order in which the colliders were made
    b2Body* body = nullptr;   // a body of its own without velocity, which follows the object
    Ref<SceneObject> bearer;  // the object of the RigidBody2D above, or else its own
    Vector2 scale;
    int layer = 0;
    bool isMarked = false, isReshaped = true;
    unsigned activations = 0;  // touches from before the last activation are not reported
};

namespace {

// Reads back the pointer that Update stores in the fixture, so it works only on fixtures made
// there.
Collider2D* ColliderOf(b2Fixture* p_fixture) { return reinterpret_cast<Collider2D*>(p_fixture->GetUserData().pointer); }

struct Touch {
    Ref<Collider2D> one, other;
    // Compared from left to right, so the ids decide the order first. Colliders 3 and 7, switched
    // off 0 and 2 times so far, give {3, 7, 0, 2}; once 7 has been switched off again, a new touch
    // gives {3, 7, 0, 3} and counts as a different one.
    std::array<unsigned, 4> key;  // the ids, and how often each had been switched on

    static Touch Of(b2Contact& p_contact) {
        Collider2D *one = ColliderOf(p_contact.GetFixtureA()), *other = ColliderOf(p_contact.GetFixtureB());
        // Box2D may name the two fixtures in either order; with the lower id first, the same pair
        // has the same key in every step.
        if (one->state->id > other->state->id) std::swap(one, other);
        return {one, other, {one->state->id, other->state->id, one->state->activations, other->state->activations}};
    }
    bool isLive() const { return one && other && one->state->activations == key[2] && other->state->activations == key[3]; }
    // Calls the function up to four times: each side's bearer meets the other bearer, and a
    // collider below its bearer has its own object told too. Liveness is tested before each call,
    // because the call before may have disabled or destroyed a collider.
    template <class Function> void ForEachSide(const Function& p_function) const {
        const auto forSide = [&](const Ref<Collider2D>& p_own, const Ref<Collider2D>& p_other) {
            if (isLive()) p_function(*p_own->state->bearer, *p_other->state->bearer);
            if (isLive() && p_own->state->bearer != &p_own->object()) p_function(p_own->object(), *p_other->state->bearer);
        };
        forSide(one, other);
        forSide(other, one);
    }
};

struct LayerFilter : b2ContactFilter {
    bool ShouldCollide(b2Fixture* p_one, b2Fixture* p_other) override {
        const auto stateOf = [](b2Fixture* p_fixture) { return ColliderOf(p_fixture)->state.get(); };
        // Colliders with the same bearer are parts of one thing and do not touch each other. Box2D
        // asks when it makes a contact, which is why Update rebuilds the body after a change of
        // layer.
        return stateOf(p_one)->bearer != stateOf(p_other)->bearer && Physics::MayTouch(stateOf(p_one)->layer, stateOf(p_other)->layer);
    }
};

struct World2D {
    b2World world{{0, 0}};
    LayerFilter filter;
    std::vector<Collider2D*> marked;
    std::vector<Touch> touches;

    World2D() { world.SetContactFilter(&filter); }
    static World2D& Get() {  // lives as long as the program
        static auto& world = *new World2D;
        return world;
    }
};

}  // namespace

static unsigned lastId = 0;

Collider2D::Collider2D() : state(std::make_unique<State>(++lastId)) {}
Collider2D::~Collider2D() = default;

void Collider2D::OnEnable() { OnMove(); }

void Collider2D::OnDisable() {
    // StepAll must not come across a disabled collider in the list.
    if (std::exchange(state->isMarked, false)) std::erase(World2D::Get().marked, this);
    // The body holds a bare pointer to this collider and State does not free it, so it has to
    // leave the world here. Its contacts go with it.
    if (state->body) World2D::Get().world.DestroyBody(std::exchange(state->body, nullptr));
    ++state->activations;
}

void Collider2D::OnChange() {
    // Kept while the collider is off too; the next Update then builds a new shape.
    state->isReshaped = true;
    if (isOn()) OnMove();
}

void Collider2D::OnMove() {
    // The flag keeps a collider from entering the list twice, however often it moves between two
    // steps.
    if (!std::exchange(state->isMarked, true)) World2D::Get().marked.push_back(this);
}

void Collider2D::Update() {
    const SceneObject& object = this->object();
    const Ref<RigidBody2D> body = object.GetInParents<RigidBody2D>();
    const Vector2 scale{object.scale().x, object.scale().y};
    const Ref<SceneObject> bearer = body ? &body->object() : &this->object();
    state->isMarked = false;
    // Box2D shapes cannot be scaled in place and contacts are filtered when they are made, so
    // these changes need a new body.
    if (state->body && (state->isReshaped || state->scale != scale || state->layer != object.layer || state->bearer != bearer))
        World2D::Get().world.DestroyBody(std::exchange(state->body, nullptr));
    if (!state->body) {
        state->isReshaped = false;
        state->scale = scale;
        state->layer = object.layer;
        state->bearer = bearer;
        b2BodyDef definition;
        definition.type = b2_dynamicBody;  // other types of bodies do not collide with each other
        state->body = World2D::Get().world.CreateBody(&definition);
        // CreateFixture copies the shape, so this one may go at the end of the block.
        const std::unique_ptr<Shape> shape = MakeShape(scale);
        b2FixtureDef fixture;
        fixture.shape = shape->shape.get();
        fixture.isSensor = true;
        fixture.userData.pointer = reinterpret_cast<std::uintptr_t>(this);
        state->body->CreateFixture(&fixture);
    }
    const Vector3 place = object.ToWorld({center->x, center->y, 0});
    // Box2D takes radians: 90 degrees / 57.3 is about 1.57.
    state->body->SetTransform({place.x, place.y}, object.rotation().euler().z / DEGREES);
    // Box2D does not update contacts between two sleeping bodies, so a moved one has to be awake.
    state->body->SetAwake(true);
}

void Collider2D::StepAll() {
    World2D& world = World2D::Get();
    // Update gives each body exactly one fixture, so the head of the list leads to its collider.
    for (b2Body* body = world.world.GetBodyList(); body; body = body->GetNext())  // a layer may change without a move
        if (Collider2D* collider = ColliderOf(body->GetFixtureList()); collider->state->layer != collider->object().layer) collider->OnMove();
    // An index stays valid if the vector grows during the loop, and colliders added meanwhile get
    // their turn.
    for (std::size_t i = 0; i < world.marked.size(); ++i) {
        world.marked[i]->object().position();  // OnMove is called again only once the transform has been read
        world.marked[i]->Update();
    }
    world.marked.clear();
    // Without gravity or velocity nothing moves; the step only finds contacts, so one iteration of
    // each solver is enough.
    world.world.Step(Clock::PHYSICS_STEP, 1, 1);

    const std::vector<Touch> last = std::exchange(world.touches, {});
    // The list also holds pairs of which only the bounding boxes overlap, hence IsTouching.
    for (b2Contact* contact = world.world.GetContactList(); contact; contact = contact->GetNext())
        if (contact->IsTouching()) world.touches.push_back(Touch::Of(*contact));
    std::ranges::sort(world.touches, [](const Touch& p_one, const Touch& p_other) { return p_one.key < p_other.key; });
    const std::vector<Touch> present = world.touches;
    NotifyContacts(last, present);
}

std::unique_ptr<Collider2D::Shape> BoxCollider2D::MakeShape(const Vector2& p_scale) const {
    auto box = std::make_unique<b2PolygonShape>();
    // SetAsBox takes half the size: a width of 2 at a scale of -3 gives 3. The lower limit keeps a
    // flat box from becoming a polygon without area, which Box2D does not accept.
    box->SetAsBox(std::max(1e-4f, std::abs(size->x * p_scale.x) / 2), std::max(1e-4f, std::abs(size->y * p_scale.y) / 2));
    return std::make_unique<Shape>(Shape{std::move(box)});
}

std::unique_ptr<Collider2D::Shape> CircleCollider2D::MakeShape(const Vector2& p_scale) const {
    auto circle = std::make_unique<b2CircleShape>();
    // A circle cannot become an ellipse, so the larger scale counts: a radius of 0.5 at a scale of
    // {2, -3} gives 1.5.
    circle->m_radius = radius * std::max(std::abs(p_scale.x), std::abs(p_scale.y));
    return std::make_unique<Shape>(Shape{std::move(circle)});
}

}  // namespace engine
