#pragma once

#include "Observed.h"
#include "ShadowPicture.h"

#include <QQuickWindow>
#include <QtQml/qqmlregistration.h>

/// Lets the desktop draw the shadow of a window from a picture. KDE supports this, and such a window needs no
/// transparent margin, which would take the clicks on what is below it on Wayland.
class DesktopShadow : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QQuickWindow*, window)
    /// The picture of the shadow. This item needn't be visible.
    OBSERVED(ShadowPicture*, picture)
    /// The distance between the window's edges and the picture's item.
    OBSERVED(int, inset)
    OBSERVED(bool, shown)

public:
    explicit DesktopShadow(QObject* parent = nullptr);
    ~DesktopShadow() override;

    static bool isKnown();

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void follow();
    void renew();
    void publishShadow();

    /// Pixmaps on the X server, for the sides and corners.
    std::vector<uint32_t> pictures;
    bool renewing = false;
};
