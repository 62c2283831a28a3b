#pragma once

#include "Task.h"

#include <QVariantMap>
#include <optional>

/// The desktop's own dialogs, asked for by way of org.freedesktop.portal.Desktop.
namespace Portal {

struct Question {
    QString interface;
    QString method;
    /// What stands between the window and the options; for most questions a title.
    QVariantList arguments;
    QVariantMap options;
};

/// Asks in front of the window that has the keyboard, and waits for the person. None when they cancelled;
/// throws when no portal can ask. A cancelled task closes the dialog.
Task<std::optional<QVariantMap>> ask(Question question);

} // namespace Portal
