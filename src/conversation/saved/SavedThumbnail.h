#pragma once

#include "Observed.h"
#include "ShownPicture.h"
#include "Task.h"

/// The thumbnail of a picture file, as large as the item allows. Empty for other files.
class SavedThumbnail : public ShownPicture {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QString, file)
    DERIVED(bool, loaded)

public:
    explicit SavedThumbnail(QQuickItem* parent = nullptr);

private:
    Task<> load(QString path);

    RunningTask loading;
    TaskScope scope;
};
