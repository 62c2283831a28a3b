#pragma once

#include "ChatStore.h"
#include "GroupAvatars.h"
#include "Observed.h"
#include "SharedPromise.h"

#include <QVariant>

/// Provides the pictures that represent a chat.
class ConversationAvatarModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

    OBSERVED(ChatStore*, store)
    OBSERVED(Chat, chat)
    DERIVED(QString, name)
    /// The address of the chat's own picture, or empty.
    DERIVED(QString, url)
    /// The members that are shown instead, each with `name` and `url`.
    DERIVED(QVariantList, tiles)

public:
    ConversationAvatarModel();
    ~ConversationAvatarModel() override;

private:
    void load();

    /// The session that was asked to load the members.
    std::optional<Session> session;
    ObservedValue<QStringList> wanted;
};
