/*
 * Turns the table of a template file into a tree of objects and the list of settings it offers.
 * Build creates the objects and components at once but queues their fields as closures, so that a
 * field can refer to an object that comes later in the file. Read then runs the queues in a fixed
 * order: fields, repetitions, and once more the fields that list objects. Settings and layout
 * follow on the finished tree. The closures refer to the caller's table and to the reader, so both
 * have to outlive the reading.
 */
#include "engine/resources/TemplateReader.h"

#include <algorithm>
#include <cctype>
#include <functional>

#include "engine/object/DerivedCopies.h"
#include "engine/object/Register.h"
#include "engine/resources/Assets.h"
#include "engine/resources/Described.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Layout.h"

namespace engine {

namespace {

// Only the part before the first slash is looked up: for "data/subRoom" a component with the field
// "data" is enough. If several components have such a field, the first one is taken.
Component& WithField(SceneObject& p_object, std::string_view p_field) {
    for (const auto& component : p_object.components())
        if (component->classInfo().FindField(p_field.substr(0, p_field.find('/')))) return *component;
    throw DataError(Text(p_object.name, " has no ", p_field));
}

// Converts "data/subRoom", which sets a field inside a field, to { "data": { "subRoom": value } }.
Table NestField(const std::string& p_field, const Value& p_value) {
    const auto slash = p_field.find('/');
    if (slash == std::string::npos) return {{p_field, p_value}};
    return {{p_field.substr(0, slash), NestField(p_field.substr(slash + 1), p_value)}};
}

void ReadFields(Component& p_component, const Table& p_fields, const Scope& p_scope) {
    p_component.classInfo().Read(p_fields, p_scope, &p_component);
}

// The key "repeat" places copies beside an object: in a row, in a ring or at listed places.
struct Repetition {
    EXPOSE(Repetition, void, copies, step, spin, at, scales)
public:
    int copies = 1;  // the number, including the first one; each is moved and rotated about the parent's origin from the one before
    Vector3 step, spin;
    std::vector<Vector3> at;    // the places of the other copies instead, each rotated about its own axis
    std::vector<float> scales;  // for the other copies, in turn

    // Each copy continues from the one before. With step (2, 0, 0), no spin and copies = 3, an
    // object at x = 1 gets others at x = 3 and x = 5. With a spin of 90 degrees about y, no step
    // and copies = 4, they stand in a ring.
    void Apply(SceneObject& p_first) const {
        Vector3 position = p_first.localPosition();
        Quaternion rotation = p_first.localRotation();
        const Quaternion turn = Quaternion::FromEuler(spin);
        // The first object counts in copies but not in the listed places: copies = 3 makes 2
        // others, while 3 places make 3. The max keeps 0 or a negative number from becoming a huge
        // unsigned count.
        const std::size_t others = at.empty() ? static_cast<std::size_t>(std::max(copies - 1, 0)) : at.size();
        for (std::size_t i = 0; i < others; ++i) {
            position = at.empty() ? turn * position + step : at[i];
            rotation = turn * rotation;
            SceneObject& copy = p_first.Instantiate(*p_first.parent());
            // The first object keeps its plain name, so the copies of "Door" are "Door2", "Door3"
            // and so on.
            copy.name = Text(p_first.name, i + 2);
            copy.SetLocalPosition(position);
            copy.SetLocalRotation(rotation);
            // The scales are used in a cycle and multiply the first object's own: with 0.5 and 2,
            // the third copy made here gets 0.5 again.
            if (!scales.empty()) copy.SetLocalScale(p_first.localScale() * scales[i % scales.size()]);
        }
    }
};
REGISTER(Repetition)

// Builds the tree of a file first, and sets the fields when every object exists.
class FileReader {
public:
    // When Read throws, isWhole is still false, and the half-built tree is removed instead of
    // staying among the templates.
    ~FileReader() {
        if (!isWhole && result.object) result.object->DestroyNow();
    }

    Template Read(const std::string& p_name, const Table& p_content, bool p_isInterface = false) {
        SceneObject& root = Create(p_name, p_content, SceneObject::Templates());
        // Set before Build, because the destructor needs it if Build throws, and Repeat and
        // ReadSettings compare with it or start from it.
        result.object = &root;
        Build(root, p_content, "");
        // Comes before the fields, so that a "layer" key in the file can still change the layer of
        // a part of the tree.
        if (p_isInterface) root.SetLayer(FindLayer("UI"), SceneObject::Below::ALL);
        // Copies are made of objects whose fields have been set, so they take the values over. The
        // lists can only be complete after that, when the copies exist.
        for (const auto& field : fields) InPlace(field.place, field.line, field.read);
        for (const auto& repeat : repeats) InPlace(repeat.place, repeat.line, repeat.read);
        for (const auto& list : lists) InPlace(list.place, list.line, list.read);
        // A file whose root uses another template offers that template's settings as well. They
        // are copied first, so that the file's own "settings" can replace single ones.
        if (const auto used = usedTemplates.find(&root); used != usedTemplates.end()) result.settings = used->second->settings;
        if (const Value& settings = p_content.Find("settings"); !settings.isAbsent())
            InPlace("settings", settings.line, [&] { ReadSettings(settings.As<Table>()); });
        Arrange(root);
        isWhole = true;
        return std::move(result);
    }

private:
    struct PendingField {
        std::string place;
        int line;
        std::function<void()> read;
    };

    // Names are searched for below the object that refers to them, then in the whole file. Paths may lead into used templates.
    struct FileScope final : Scope {
        FileScope(const FileReader& p_file, SceneObject& p_object) : file(p_file), object(p_object) {}
        SceneObject& FindObject(std::string_view p_path) const override {
            if (p_path == ".") return object;
            if (p_path.starts_with("./")) return FindBelow(object, p_path.substr(2));
            // Without a slash, npos is cut to the length, and the name is the whole path.
            // "Form/Username" gives the name "Form" and leaves "Username" to be searched for below
            // it.
            const auto slash = std::min(p_path.find('/'), p_path.size());
            const bool hasMore = slash < p_path.size();
            const std::string name(p_path.substr(0, slash));
            const std::vector<SceneObject*> found = file.FindNamed(name, object);
            // An ambiguous name is an error instead of a choice by order. Objects of the same name
            // elsewhere in the file do not count if there is a match below the referring object.
            if (found.size() > 1) throw DataError(Text("several objects are called ", name));
            if (found.size() == 1) return hasMore ? FindBelow(*found[0], p_path.substr(slash + 1)) : *found[0];
            // Another template is tried only for a path with a slash whose first part matches no
            // object registered from this file. The whole path is then passed on.
            const Ref<SceneObject> other = hasMore ? Templates::Find(std::string(p_path)) : nullptr;
            if (other) return *other;
            // An object inside a used template is not registered under its name unless this file
            // extends it. If the path does lead to one from here, the message suggests the "./"
            // form, which searches the real tree.
            throw DataError(Text("nothing here is called ", name, object.Find(p_path) ? Text("; did you mean ./", p_path, "?") : ""));
        }
        Shared<Asset> FindAsset(const std::string& p_path) const override { return Assets::FindAny(p_path); }

    private:
        static SceneObject& FindBelow(SceneObject& p_object, std::string_view p_path) {
            const Ref<SceneObject> target = p_object.Find(p_path);
            return target ? *target : throw DataError(Text(p_object.name, " has no ", p_path));
        }

        const FileReader& file;
        SceneObject& object;
    };

    // Finds the objects of that name below an object, or if there are none, in the whole file.
    std::vector<SceneObject*> FindNamed(const std::string& p_name, const SceneObject& p_object) const {
        // The same name may occur in several branches, so the map can hold several entries for it.
        const auto [first, last] = objects.equal_range(p_name);
        std::vector<SceneObject*> below, all;
        for (auto entry = first; entry != last; ++entry) {
            all.push_back(entry->second);
            if (entry->second->IsBelow(p_object)) below.push_back(entry->second);
        }
        return below.empty() ? all : below;
    }

    SceneObject& Create(const std::string& p_name, const Table& p_content, SceneObject& p_parent) {
        const Value& use = p_content.Find("use");
        if (use.isAbsent()) return *objects.emplace(p_name, &SceneObject::Make(p_name, p_parent))->second;
        // usedTemplates keeps the address of this template, so it has to stay in place until the
        // file has been read.
        const Template& used = InPlace("use", use.line, [&]() -> const Template& { return LoadTemplate(use.As<std::string>()); });
        DerivedCopies::Classes derived;
        // The choices for the whole used tree are collected first, since the single Instantiate
        // call below copies all of it.
        ChooseClasses(*used.object, p_content, derived);
        const DerivedCopies scope(std::move(derived));
        SceneObject& object = used.object->Instantiate(p_parent);
        object.name = p_name;
        usedTemplates[&object] = &used;
        objects.emplace(p_name, &object);
        return object;
    }

    // "as" replaces components of the used template by derived classes.
    static void ChooseClasses(SceneObject& p_used, const Table& p_content, DerivedCopies::Classes& p_derived) {
        // Goes down into the children that the used template already has, since each may have its
        // own "as". Other children are skipped here; Create deals with them later.
        for (const auto& [key, value] : p_content)
            if (const Ref<SceneObject> child = key.starts_with('/') ? p_used.Find(key.substr(1)) : nullptr)
                ChooseClasses(*child, value.As<Table>(), p_derived);
        const Value& as = p_content.Find("as");
        if (as.isAbsent()) return;
        // A single class name is treated as a list of one.
        for (const Value& name : as.Is<Value::List>() ? as.As<Value::List>() : Value::List{as})
            InPlace("as", as.line, [&] { ChooseClass(p_used, name.As<std::string>(), p_derived); });
    }

    static void ChooseClass(const SceneObject& p_used, const std::string& p_class, DerivedCopies::Classes& p_derived) {
        const ClassInfo* type = ClassInfo::Find(p_class);
        // Matches a component whose class is a base of the named one. An unknown class gives a
        // null type, which matches nothing and so ends in the error below.
        const auto isReplaced = [type](const auto& p_component) { return type && type->Is(p_component->classInfo()); };
        const auto replaced = std::ranges::find_if(p_used.components(), isReplaced);
        if (replaced == p_used.components().end()) throw DataError(Text(p_used.name, " has no component from which ", p_class, " derives"));
        // The key is the component in the used template, not in the copy, which does not exist
        // yet. A second name for the same component replaces the first.
        p_derived[replaced->get()] = type;
    }

    // Extends an object that comes from the used template, or creates a new one.
    SceneObject& TakeOrCreate(const std::string& p_name, const Table& p_content, SceneObject& p_parent) {
        const Ref<SceneObject> known = p_parent.Find(p_name);
        if (!known) return Create(p_name, p_content, p_parent);
        const auto [first, last] = objects.equal_range(p_name);
        // An object that exists but is not registered came with a used template and may be
        // extended. Once registered below, it counts as this file's own, and a second entry for it
        // is rejected. "use" is rejected too, as it would need a new object.
        const bool isOfThisFile = std::any_of(first, last, [&known](const auto& p_entry) { return p_entry.second == known.Get(); });
        if (isOfThisFile || p_content.Has("use")) throw DataError("there is one already");
        return *objects.emplace(p_name, known.Get())->second;
    }

    void Build(SceneObject& p_object, const Table& p_content, const std::string& p_place) {
        for (const auto& [key, value] : p_content) {
            // Child keys bring their own slash, others get one unless they are at the root:
            // "/Form" and then "/Username" give "/Form/Username", and the key "at" there gives
            // "/Form/Username/at".
            const std::string place = key.starts_with('/') || p_place.empty() ? p_place + key : Text(p_place, "/", key);
            if (key.starts_with('/')) BuildChild(p_object, key.substr(1), value, place);
            else if (IsClassName(key)) BuildComponent(p_object, key, value, place);
            else if (key != "use" && key != "as" && key != "settings" && key != "repeat")
                fields.push_back({place, value.line, [this, &p_object, &key = key, &value = value] { SetProperty(p_object, key, value); }});
        }
        // Queued after the loop has built the children, so their repetitions run first. If a table
        // and its chair are both repeated, the chairs are copied first and each copy of the table
        // then includes them.
        const Value& repeat = p_content.Find("repeat");
        if (!repeat.isAbsent()) repeats.push_back({Text(p_place, "/repeat"), repeat.line, [this, &p_object, &repeat] { Repeat(p_object, repeat); }});
    }

    void BuildChild(SceneObject& p_object, const std::string& p_name, const Value& p_value, const std::string& p_place) {
        const auto create = [&]() -> SceneObject& { return TakeOrCreate(p_name, p_value.As<Table>(), p_object); };
        SceneObject& child = InPlace(p_place, p_value.line, create);
        Build(child, p_value.As<Table>(), p_place);
    }

    void BuildComponent(SceneObject& p_object, const std::string& p_class, const Value& p_value, const std::string& p_place) {
        // The component is created now, so that references to it can be resolved, while its fields
        // wait. One that came with a used template is taken over and keeps the fields that are not
        // mentioned here.
        Component& component = InPlace(p_place, p_value.line, [&]() -> Component& { return TakeOrAdd(p_object, p_class); });
        const auto read = [this, &p_object, &component, &p_value] { ReadFields(component, p_value.As<Table>(), FileScope(*this, p_object)); };
        fields.push_back({p_place, p_value.line, read});
        // The same closure is queued twice. The second run sets all the listed fields of the
        // component again, not just the one that refers to several objects.
        if (ListsObjects(p_value.As<Table>())) lists.push_back(fields.back());
    }

    void Repeat(SceneObject& p_object, const Value& p_value) const {
        // Copies are placed under the parent of the first object. For the root that would be the
        // place of the templates themselves, outside this file's tree.
        if (&p_object == result.object.Get()) throw DataError("only an object below the root can be repeated");
        Repetition repetition;
        ReadDescribed(p_value.As<Table>(), repetition);
        repetition.Apply(p_object);
    }

    // Whether fields refer to everything below an object, "Places/*".
    static bool ListsObjects(const Table& p_fields) {
        // Looks only at plain strings directly in the component's table, and only at their last
        // character.
        return std::ranges::any_of(p_fields, [](const Table::Entry& p_field) {
            return p_field.second.Is<std::string>() && p_field.second.As<std::string>().ends_with('*');
        });
    }

    // "Button" and "shop::button" are classes, "at" is a property. The cast is needed because
    // isupper is undefined for negative characters.
    static bool IsClassName(const std::string& p_key) { return std::isupper(static_cast<unsigned char>(p_key[0])) || p_key.find("::") != p_key.npos; }

    static Component& TakeOrAdd(SceneObject& p_object, std::string_view p_class) {
        // The name has to match exactly. A component that "as" has replaced is therefore found by
        // its derived class, not by the one it replaced.
        for (const auto& component : p_object.components())
            if (component->classInfo().name == p_class) return *component;
        const ClassInfo* type = ClassInfo::Find(p_class);
        return type && type->makeComponent ? p_object.Add(*type) : throw DataError("there is no such component class");
    }

    void SetProperty(SceneObject& p_object, const std::string& p_name, const Value& p_value) const {
        const FileScope scope(*this, p_object);
        // The parameter starts as a copy of the current value, and its type decides how the value
        // is read.
        const auto read = [&](auto p_property) {
            ReadField(p_value, scope, p_property);
            return p_property;
        };
        if (p_name == "active") p_object.SetActive(p_value.As<bool>());
        else if (p_name == "tag") p_object.tag = p_value.As<std::string>();
        else if (p_name == "layer") p_object.SetLayer(FindLayer(p_value.As<std::string>()), SceneObject::Below::ALL);
        else if (p_name == "at") p_object.SetLocalPosition(read(p_object.localPosition()));
        else if (p_name == "turn") p_object.SetLocalRotation(read(p_object.localRotation()));
        else if (p_name == "scale")
            p_object.SetLocalScale(p_value.Is<Value::List>() ? read(p_object.localScale()) : Vector3::ONE * p_value.As<float>());
        else if (p_name == "left" || p_name == "right" || p_name == "top" || p_name == "bottom")
            ReadFields(TakeOrAdd(p_object, "Edges"), {{p_name, p_value}}, scope);
        else Set(p_object, p_name, p_value);
    }

    void Set(SceneObject& p_object, const std::string& p_name, const Value& p_value) const {
        const auto used = usedTemplates.find(&p_object);
        // Stands in for an object that uses no template, so that it gets the same error message,
        // with only the built-in names.
        const TemplateSettings none;
        const TemplateSettings& settings = used == usedTemplates.end() ? none : used->second->settings;
        const auto setting = settings.find(p_name);
        if (setting == settings.end()) {
            std::string names = "use, active, tag, layer, at, turn, scale, left, right, top, bottom";
            for (const auto& [name, targets] : settings) names += Text(", ", name);
            throw DataError(Text("there is no such setting; there are ", names));
        }
        // One value goes to each target of the setting. Paths are relative to the used template's
        // root, whose place p_object takes here; an empty path has to lead to p_object itself.
        for (const SettingTarget& target : setting->second)
            ReadFields(WithField(*p_object.Find(target.objectPath), target.field), NestField(target.field, p_value), FileScope(*this, p_object));
    }

    // Reads the settings that the file offers: "text": "Caption.text", or a list of several targets. Settings of a used template can be offered
    // again.
    void ReadSettings(const Table& p_settings) {
        SceneObject& root = *result.object;
        for (const auto& [name, value] : p_settings)
            InPlace(name, value.line, [&, &name = name, &value = value] {
                std::vector<SettingTarget>& targets = result.settings[name];
                // Drops the targets taken over from the root's template, so that a setting
                // declared again replaces the old one instead of extending it.
                targets.clear();
                for (const Value& target : value.Is<Value::List>() ? value.As<Value::List>() : Value::List{value})
                    AddTargets(root, target.As<std::string>(), targets);
            });
    }

    void AddTargets(SceneObject& p_root, const std::string& p_target, std::vector<SettingTarget>& p_targets) const {
        // The last dot separates the field: "Form/Caption.text" means the field "text" of
        // "Form/Caption", and ".text" means a field of the root.
        const auto dot = p_target.rfind('.');
        if (dot == std::string::npos) throw DataError("an object and its field belong here: \"Caption.text\"");
        const std::string field = p_target.substr(dot + 1);
        SceneObject& object = dot == 0 ? p_root : FileScope(*this, p_root).FindObject(p_target.substr(0, dot));
        const std::string path = PathBelow(p_root, object);
        const auto used = usedTemplates.find(&object);
        if (used == usedTemplates.end() || !used->second->settings.contains(field)) {
            // Called only for its exception, so that a wrong field name is reported when this file
            // is read and not when the setting is used.
            WithField(object, field);
            p_targets.push_back({path, field});
            return;
        }
        // A setting of a used template is resolved to its final fields here, so Set needs no
        // further lookup. If "Form/Button" offers "text" for "Caption.text", the target becomes
        // "Form/Button/Caption" with the field "text". The slash is left out when either path is
        // empty.
        for (const SettingTarget& inner : used->second->settings.find(field)->second)
            p_targets.push_back({Text(path, path.empty() || inner.objectPath.empty() ? "" : "/", inner.objectPath), inner.field});
    }

    Template result;
    bool isWhole = false;
    std::multimap<std::string, SceneObject*> objects;
    std::map<const SceneObject*, const Template*> usedTemplates;
    std::vector<PendingField> fields;
    std::vector<PendingField> repeats;  // nested ones come first
    std::vector<PendingField> lists;    // fields that refer to "Places/*", which are read again to include the copies
};

}  // namespace

// Climbs from the object to the root and joins the names on the way back. The object has to be the
// root or lie below it, because the climb ends only there.
std::string PathBelow(const SceneObject& p_root, const SceneObject& p_object) {
    if (&p_object == &p_root) return "";
    const std::string above = PathBelow(p_root, *p_object.parent());
    return above.empty() ? p_object.name : Text(above, "/", p_object.name);
}

Template ReadTemplate(const std::string& p_name, const Table& p_content, bool p_isInterface) {
    return FileReader().Read(p_name, p_content, p_isInterface);
}

}  // namespace engine
