#pragma once

#include "Observed.h"
#include "Task.h"

#include <QSet>
#include <functional>
#include <vector>

/// Saves several files in one folder, one after the other. If some have failed, call `save` again: in the
/// same folder, it only saves the missing ones.
class FolderSave : public QObject {
    Q_OBJECT
    /// The number of files from the last call that are in the folder.
    DERIVED(int, saved)

public:
    struct File {
        QString id;
        QString name;
        /// Returns the path of a local file with the content, and may have to load it first.
        std::function<Task<QString>()> get;
        /// Called with the path of the copy.
        std::function<void(const QString& path)> didSave;
    };
    struct Outcome {
        bool isComplete = false;
        /// The error of the last file that failed. Empty if none has, even if `mayGoOn` has stopped the work.
        QString error;
    };

    /// Calls `mayGoOn` before each file, and stops if it returns false.
    Task<Outcome> save(std::vector<File> files, QString folder, std::function<bool()> mayGoOn);

private:
    QSet<QString> ids;
    QString folder;
};
