#pragma once

#include "Observed.h"

#include <QtQml/qqmlregistration.h>
#include <memory>

/// The desktop's settings for the look of programs: light and with animations until it has answered.
class DesktopAppearance : public QObject {
    Q_OBJECT
    QML_ELEMENT
    DERIVED(bool, dark)
    DERIVED(bool, moreContrast)
    DERIVED(bool, reducedMotion)
    /// How long a text cursor is visible and then hidden, in milliseconds, or 0 if it doesn't blink.
    DERIVED(int, cursorFlashTime)

public:
    explicit DesktopAppearance(QObject* parent = nullptr);
    ~DesktopAppearance() override;

private:
    Q_SLOT void askPortal();
    void decide();

    class StoredSettings;
    std::unique_ptr<StoredSettings> interface, accessibility;
    uint portalScheme = 0;
    uint portalContrast = 0;
};
