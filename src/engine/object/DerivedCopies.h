#pragma once

#include <map>
#include <utility>

#include "engine/object/Component.h"

namespace engine {

// While an instance exists, copies of the listed components are created as derived classes. References inside the copy point to the derived
// components.
class DerivedCopies {
public:
    using Classes = std::map<const Component*, const ClassInfo*>;

    explicit DerivedCopies(Classes p_classes) : classes(std::move(p_classes)), outer(std::exchange(current, this)) {}
    DerivedCopies(const DerivedCopies&) = delete;
    ~DerivedCopies() { current = outer; }

    static const ClassInfo& ClassFor(const Component& p_original) {
        if (!current) return p_original.classInfo();
        const auto chosen = current->classes.find(&p_original);
        return chosen == current->classes.end() ? p_original.classInfo() : *chosen->second;
    }

private:
    static inline const DerivedCopies* current = nullptr;
    Classes classes;
    const DerivedCopies* outer;
};

}  // namespace engine
