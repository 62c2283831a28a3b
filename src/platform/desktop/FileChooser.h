#pragma once

#include "Task.h"

#include <QList>
#include <QUrl>
#include <vector>

/// The options of the desktop's file dialog:
///     const auto files = co_await chooseFiles({.kind = FileChoice::Kind::files, .title = tr("Attach")});
struct FileChoice {
    enum class Kind { file, files, folder, save };
    struct Filter {
        QString name;
        /// Media types such as "application/pdf" or "image/*".
        QStringList types;
    };

    Kind kind = Kind::file;
    QString title;
    /// The text of the button that confirms, or empty for the desktop's default.
    QString button;
    /// The suggested file name, for `save`.
    QString proposedName;
    /// The path of the folder that the dialog shows first.
    QString folder;
    /// Without filters, all files can be chosen.
    std::vector<Filter> filters;

    static Filter photosAndVideos();
    static Filter photos();
};

/// Returns the chosen local files, or none if the person cancels. Throws if the desktop has no file dialog.
Task<QList<QUrl>> chooseFiles(FileChoice choice);
