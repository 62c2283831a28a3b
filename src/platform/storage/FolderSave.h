#pragma once

#include "Observed.h"
#include "Task.h"

#include <QSet>
#include <functional>
#include <vector>

/// Saves a number of files into one folder, one after the other. What failed can be tried again: into the
/// same folder only those go that are not there yet.
class FolderSave : public QObject {
    Q_OBJECT
    /// How many of the last run's files are in the folder.
    DERIVED(int, saved)

public:
    struct File {
        QString id;
        QString name;
        /// Gives a local file with the content, and may load it first.
        std::function<Task<QString>()> get;
        /// Told of the copy.
        std::function<void(const QString& path)> didSave;
    };
    struct Outcome {
        bool isComplete = false;
        /// Why the last of those failed that did; none when `mayGoOn` ended the run before any had.
        QString error;
    };

    /// Asks before each file whether it still may be saved.
    Task<Outcome> save(std::vector<File> files, QString folder, std::function<bool()> mayGoOn);

private:
    QSet<QString> ids;
    QString folder;
};
