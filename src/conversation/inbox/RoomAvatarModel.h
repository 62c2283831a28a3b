#pragma once

#include "Answer.h"
#include "ChatStore.h"
#include "GroupAvatars.h"
#include "RowModel.h"

/// What the picture of a chat is made of.
class RoomAvatarModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    using Tiles = RowModel<GroupTile, &GroupTile::id>;

    OBSERVED(ChatStore*, store)
    OBSERVED(Chat, chat)
    DERIVED(QString, name)
    /// The chat's own picture; empty for none.
    DERIVED(QString, url)
    /// The members that are shown in its place.
    ROWS(Tiles, tiles)

public:
    RoomAvatarModel();

private:
    void load();

    QProperty<std::vector<GroupTile>> members;
    QPropertyNotifier membersChange;
    QProperty<QStringList> wanted;
    QPropertyNotifier wantedChange;
};
