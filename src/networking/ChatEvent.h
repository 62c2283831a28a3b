#pragma once

#include "PeopleCallSignal.h"

#include <QUuid>
#include <memory>

struct ChatMessage;

/// One event of the realtime channel, with what the program routes on lifted out of it.
struct ChatEvent {
    /// Never fails: what can't be read is absent. An empty envelope makes a bare event of that type.
    explicit ChatEvent(const QString& type, const QJsonObject& envelope = {});

    std::optional<PeopleCallSignal> call;
    QString type;
    /// A conversation's id.
    std::optional<QString> room;
    std::optional<QString> user;
    std::optional<QString> message;
    /// A question for approval, or its answer, came or changed.
    bool approvalChanged = false;
    /// The message that was recalled.
    std::shared_ptr<const ChatMessage> recall;
    /// A nudge that has just come.
    std::shared_ptr<const ChatMessage> tickle;
    /// A new message other than a nudge.
    bool ordinaryMessage = false;
    std::optional<QUuid> artifact;
    std::optional<qint64> historyClearedSeq;
    std::optional<QString> locationShare;
};
