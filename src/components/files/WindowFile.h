#pragma once

#include "SharedPromise.h"

#include <QObject>
#include <QtQml/qqmlregistration.h>

/// A file in a window that can be dragged from there. Other programs get it as a file. Windows of this
/// program get this object, and need no copy. If a `shared_ptr` owns it, it exists until it is loaded.
class WindowFile : public QObject, public std::enable_shared_from_this<WindowFile> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created by the model that provides the file.")

public:
    /// Returns the path of a local file with the name that other programs should see, and loads it first if
    /// necessary. The file continues loading if the caller is cancelled, so that it is ready the next time.
    Task<QString> load();

    /// Returns whether the file can be dropped on an object in this program, such as a chat. `receive` is
    /// called after the drop.
    virtual bool isAccepted(QObject* place) const = 0;
    virtual void receive(QObject* place) = 0;

protected:
    virtual Task<QString> exported() = 0;

private:
    Task<QString> finish();

    SharedTask<QString> loading;
};
