#pragma once

#include "Answer.h"
#include "ChatStore.h"
#include "GroupAvatars.h"
#include "Observed.h"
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

    ObservedValue<std::vector<GroupTile>> members;
    QPropertyNotifier membersChange;
    ObservedValue<QStringList> wanted;
    QPropertyNotifier wantedChange;
};
