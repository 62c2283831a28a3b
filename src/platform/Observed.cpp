#include "Observed.h"

#include <QProperty>
#include <array>

void followPlaceholders() {
    static const std::array<QProperty<bool>, 60> placeholders;
    for (const auto& placeholder : placeholders)
        placeholder.value();
}
