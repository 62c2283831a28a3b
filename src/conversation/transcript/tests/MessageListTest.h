#pragma once

#include "Awaiting.h"
#include "MessageList.h"
#include "Rows.h"
#include "ViewTest.h"

/// A list of messages with simple rows.
class MessageListTest : public ViewTest {
protected:
    MessageListTest() {
        qmlRegisterType<RowText>("Test", 1, 0, "RowText");
        shown.motion = std::make_shared<MessageScroll>();
        shown.heights = std::make_shared<TranscriptMeasurements>();
    }
    void open(std::vector<SharedMessage> messages) {
        list = qobject_cast<MessageList*>(show(view));
        shown.messages = std::move(messages);
        shown.position.jump(TranscriptPosition::Bottom());
        update();
    }
    /// Passes the messages to the list, and updates it as it would be before the next frame.
    void update() {
        shown.ids.clear();
        if (older)
            shown.ids.push_back(TranscriptID::older());
        for (const auto& message : shown.messages)
            shown.ids.push_back(TranscriptID::message(message->messageId));
        if (typing)
            shown.ids.push_back(TranscriptID::typing());
        list->collection = shown;
        list->ensurePolished();
    }
    struct Place {
        double top = 1e6;
        double text = 0;
    };
    /// The positions of the messages' rows and texts on the screen, by message id.
    std::map<QString, Place> places() const {
        std::map<QString, Place> result;
        for (auto* delegate : list->childItems().constFirst()->childItems()) {
            const auto message = delegate->property("row").value<TranscriptRow*>()->message.value();
            if (!delegate->isVisible() || !message)
                continue;
            auto& place = result[(*message)->messageId];
            place.top = std::min(place.top, delegate->mapToItem(list, {}).y());
            if (auto* text = delegate->findChild<QQuickItem*>("text"))
                place.text = text->mapToItem(list, {}).y();
        }
        return result;
    }
    /// The message that has to keep its place: the first one that begins in the upper half, or else the one
    /// that fills it.
    QString read() const {
        const auto places = this->places();
        const double middle = (list->topEdge + list->height() - list->bottomEdge) / 2;
        QString read;
        for (const auto& message : shown.messages) {
            const auto place = places.find(message->messageId);
            if (place == places.end() || (!read.isEmpty() && place->second.top > middle))
                continue;
            // Rows that are prepared above the view don't count, unless nothing follows them.
            read = message->messageId;
            if (place->second.top >= list->topEdge)
                break;
        }
        return read;
    }
    void wheel(QPoint pixels, QPoint angle) {
        static ulong time = 1000;
        const QPointF at(100, 100);
        QWheelEvent event(at, window.mapToGlobal(at), pixels, angle, Qt::NoButton, Qt::NoModifier,
                          Qt::NoScrollPhase, false);
        event.setTimestamp(time += 20);
        QCoreApplication::sendEvent(&window, &event);
        list->ensurePolished();
    }

    static constexpr auto view = R"(
import Test

MessageList {
    width: 600
    height: 500
    reducedMotion: true

    component Part: Rectangle {
        required property TranscriptRow row
        implicitHeight: 30
    }

    olderRow: Part {}
    unreadMarker: Part {}
    timeLabel: Part {}
    typingRow: Part {}
    sendRow: Part {}
    messageRow: Item {
        id: bubble
        required property TranscriptRow row
        readonly property real head: row.grouped ? 4 : 26
        implicitHeight: head + text.implicitHeight

        Text {
            id: text
            objectName: "text"
            y: bubble.head
            width: bubble.width
            wrapMode: Text.Wrap
            text: words.text
        }

        RowText {
            id: words
            row: bubble.row
        }
    }
}
)";

    MessageList* list = nullptr;
    MessageCollection shown;
    bool older = true;
    bool typing = false;
};
