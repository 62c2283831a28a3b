#pragma once

#include "Session.h"

#include <QPointer>
#include <QQuickWindow>
#include <QtQml/qqmlregistration.h>

class ArtifactViewer;
class Conversation;
class QQuickItem;
struct ArtifactLink;

/// The window with an artifact. A session has only one.
class ArtifactWindow : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;
    void end() override;

    /// Replaces the current artifact, unless it is still sending something. The window opens on the same
    /// screen as `beside`.
    void open(const ArtifactLink& link, Conversation& conversation, const QQuickItem& beside);
    void close();

    QQuickWindow* shownWindow() const { return window; }

private:
    void finish();

    QPointer<QQuickWindow> window;
    std::shared_ptr<ArtifactViewer> viewer;
};
