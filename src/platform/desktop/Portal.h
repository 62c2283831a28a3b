#pragma once

#include "Task.h"

#include <QVariantMap>
#include <optional>

/// The desktop's own dialogs, through org.freedesktop.portal.Desktop.
namespace Portal {

struct Question {
    QString interface;
    QString method;
    /// The arguments between the parent window and the options: for most methods, only a title.
    QVariantList arguments;
    QVariantMap options;
};

/// Opens a dialog in front of the focused window, and returns the answer, or nothing if the person cancels.
/// Throws if there is no portal. Cancelling the task closes the dialog.
Task<std::optional<QVariantMap>> ask(Question question);

} // namespace Portal
