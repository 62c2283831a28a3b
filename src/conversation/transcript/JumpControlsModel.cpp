#include "JumpControlsModel.h"

#include "ChatJumps.h"
#include "TranscriptState.h"

void JumpControlsModel::begin() {
    mentions.setBinding([this] {
        return ownWindow ? 0 : int(conversation->get<ChatJumps>().mentionTrail.value().targets.size());
    });
    unreadCount.setBinding([this] { return int(conversation->chat.value().unreadCount); });
}

void JumpControlsModel::showNextMention() {
    const auto& trail = conversation->get<ChatJumps>().mentionTrail.value();
    if (!trail.targets.empty())
        timeline->jumpTarget = trail.targets.front().id;
}

void JumpControlsModel::dismissMentions() {
    conversation->get<ChatJumps>().mentionTrail = MentionTrail();
}

void JumpControlsModel::showLatest() {
    if (!ownWindow)
        dismissMentions();
    timeline->latest();
}

#include "moc_JumpControlsModel.cpp"
