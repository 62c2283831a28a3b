#pragma once

#include "Task.h"

#include <QList>
#include <QUrl>
#include <vector>

/// What the person is asked to choose, in the desktop's own dialog:
///     const auto files = co_await chooseFiles({.kind = FileChoice::Kind::files, .title = tr("Attach
///     Files")});
struct FileChoice {
    enum class Kind { file, files, folder, save };
    struct Filter {
        QString name;
        /// Media types such as "application/pdf" or "image/*".
        QStringList types;
    };

    Kind kind = Kind::file;
    QString title;
    /// The text of the button that confirms; the desktop's own where it is empty.
    QString button;
    /// For `save`.
    QString proposedName;
    /// A path, where the dialog should begin.
    QString folder;
    /// All files can be chosen without one.
    std::vector<Filter> filters;

    static Filter photosAndVideos();
    static Filter photos();
};

/// Local files, or nothing when the person cancelled. Throws when the desktop can't ask.
Task<QList<QUrl>> chooseFiles(FileChoice choice);
