#pragma once

#include "Observed.h"
#include "ShownPicture.h"
#include "Task.h"

/// A small picture of a file on this computer, as large as its place allows. Without one it stays empty.
class SavedThumbnail : public ShownPicture {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QString, file)
    DERIVED(bool, loaded)

public:
    explicit SavedThumbnail(QQuickItem* parent = nullptr);

private:
    Task<> load(QString path);

    QPropertyNotifier change;
    RunningTask loading;
    TaskScope scope;
};
