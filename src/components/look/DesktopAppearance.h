#pragma once

#include "Observed.h"

#include <QtQml/qqmlregistration.h>
#include <memory>

/// What the person has asked of the look of all programs. Light, with motion, until the desktop has answered.
class DesktopAppearance : public QObject {
    Q_OBJECT
    QML_ELEMENT
    DERIVED(bool, dark)
    DERIVED(bool, moreContrast)
    DERIVED(bool, reducedMotion)
    /// How long a text cursor is seen and unseen, in milliseconds; 0 when it shall not blink.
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
