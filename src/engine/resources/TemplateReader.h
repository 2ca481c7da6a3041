#pragma once

// Shared by Templates.cpp, which keeps the templates, and TemplateReader.cpp, which reads their files.

#include <map>
#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "engine/object/SceneObject.h"

namespace engine {

// A setting that a template offers: the fields that it sets.
struct SettingTarget {
    std::string objectPath;
    std::string field;
};
using TemplateSettings = std::map<std::string, std::vector<SettingTarget>, std::less<>>;

struct Template {
    Ref<SceneObject> object;
    TemplateSettings settings;
    bool areActionsChecked = false;
};

Template& LoadTemplate(const std::string& p_path);
Template ReadTemplate(const std::string& p_name, const Table& p_content, bool p_isInterface = false);
std::string PathBelow(const SceneObject& p_root, const SceneObject& p_object);  // "Form/Username"

}  // namespace engine
