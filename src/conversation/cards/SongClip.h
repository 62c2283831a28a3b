#pragma once

#include "Http.h"
#include "ViewModel.h"

#include <QTemporaryDir>

/// A part of a song, downloaded to play it. The file is deleted together with this object.
class SongClip : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QString, audio)
    /// The path of the downloaded file, or empty.
    DERIVED(QString, file)
    DERIVED(bool, failed)

private:
    void begin() override;
    Task<> fetch();

    const QTemporaryDir folder;
    HttpSession web;
    TaskScope scope;
};
