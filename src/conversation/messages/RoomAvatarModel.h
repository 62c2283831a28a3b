#pragma once

#include "Answer.h"
#include "ChatStore.h"
#include "GroupAvatars.h"
#include "Observed.h"

#include <QVariant>

/// What the picture of a chat is made of.
class RoomAvatarModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

    OBSERVED(ChatStore*, store)
    OBSERVED(Chat, chat)
    DERIVED(QString, name)
    /// The chat's own picture; empty for none.
    DERIVED(QString, url)
    /// The members that are shown in its place, each with `name` and `url`.
    DERIVED(QVariantList, tiles)

public:
    RoomAvatarModel();
    ~RoomAvatarModel() override;

private:
    void load();

    /// Where the members were asked for.
    std::optional<Session> session;
    ObservedValue<QStringList> wanted;
    QPropertyNotifier wantedChange;
};
