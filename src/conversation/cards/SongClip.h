#pragma once

#include "Http.h"
#include "ViewModel.h"

#include <QTemporaryDir>

/// A part of a song, fetched for as long as somebody listens to it.
class SongClip : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QString, audio)
    /// Its path, once it is there.
    DERIVED(QString, file)
    DERIVED(bool, failed)

private:
    void begin() override;
    Task<> fetch();

    const QTemporaryDir folder;
    HttpSession web;
    TaskScope scope;
};
