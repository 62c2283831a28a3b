#pragma once

#include "Session.h"

#include <QPointer>
#include <QtQml/qqmlregistration.h>

class ArtifactViewer;
class Conversation;
class QQuickItem;
class QQuickWindow;
struct ArtifactLink;

/// The one window of a session that shows an artifact.
class ArtifactWindow : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;
    void end() override;

    /// In place of the last one, unless that is still sending something. `beside` is shown on the screen
    /// where the window opens.
    void open(const ArtifactLink& link, Conversation& room, const QQuickItem& beside);
    void close();

    QQuickWindow* shownWindow() const { return window; }

private:
    void finish();

    QPointer<QQuickWindow> window;
    std::shared_ptr<ArtifactViewer> viewer;
};
