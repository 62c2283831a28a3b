#include "JumpControlsModel.h"

#include "ChatJumps.h"
#include "TranscriptState.h"

JumpControlsModel::JumpControlsModel() {
    mentions.setBinding([this] {
        return room.value() && !ownWindow ? int(room->get<ChatJumps>().mentionTrail.value().targets.size())
                                          : 0;
    });
    unreadCount.setBinding([this] { return room.value() ? int(room->chat.value().unreadCount) : 0; });
}

void JumpControlsModel::showNextMention() {
    const auto& trail = room->get<ChatJumps>().mentionTrail.value();
    if (!trail.targets.empty())
        timeline->jumpTarget = trail.targets.front().id;
}

void JumpControlsModel::dismissMentions() {
    room->get<ChatJumps>().mentionTrail = MentionTrail();
}

void JumpControlsModel::showLatest() {
    if (!ownWindow)
        dismissMentions();
    timeline->latest();
}

#include "moc_JumpControlsModel.cpp"
