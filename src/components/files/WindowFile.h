#pragma once

#include "Answer.h"

#include <QObject>
#include <QtQml/qqmlregistration.h>

/// A file that a window shows and that can be dragged from there. Other programs get it as a file; windows of
/// this program get this object itself, and so need no copy. Where it is shared, it lasts until it is loaded.
class WindowFile : public QObject, public std::enable_shared_from_this<WindowFile> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by the model that has the file")

public:
    /// The path of a local file with the name that others shall see. What has to be loaded first goes on
    /// loading when nobody waits any longer: it is there the next time.
    Task<QString> load();

    /// Whether it may be dropped on a place in this program, such as a chat, and what happens then.
    virtual bool isAccepted(QObject* place) const = 0;
    virtual void receive(QObject* place) = 0;

protected:
    virtual Task<QString> exported() = 0;

private:
    Task<QString> finish();

    SharedTask<QString> loading;
};
