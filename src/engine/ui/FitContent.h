#pragma once

#include "engine/ui/Layout.h"

namespace engine {

// Sizes the widget on its object to fit its centered first child: a plate behind a Row or Column that grows with it.
class FitContent : public Arrangement {
    EXPOSE(FitContent, Arrangement, padding)
public:
    Vector2 padding;  // on each side

    void Arrange() override;
};

}  // namespace engine
