#pragma once

#include "Observed.h"
#include "ShadowPicture.h"

#include <QQuickWindow>
#include <QtQml/qqmlregistration.h>

/// The shadow of a window that the desktop draws from the program's own picture of it. KDE does, and its
/// windows need no clear margin for one: on Wayland that would take the clicks on what lies below.
class DesktopShadow : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QQuickWindow*, window)
    /// What it looks like. It needn't be shown itself.
    OBSERVED(ShadowPicture*, picture)
    /// How far the picture's item lies inside the window.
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
    void tell();

    /// Held by the window system, for the sides and corners.
    std::vector<uint32_t> pictures;
    bool renewing = false;
    QPropertyNotifier windowChange, pictureChange, insetChange, shownChange;
};
