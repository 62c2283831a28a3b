#include "ActivityLine.h"

#include "ChatMessage.h"
#include "Membership.h"
#include "MessageFeature.h"
#include "ShownName.h"
#include "Translated.h"

namespace {

/// The person that the event is about.
struct Subject {
    QString name;
    bool isUser = false;
};

Subject subjectOf(const MessageContent::Activity& activity, const Conversation& conversation) {
    if (activity.userId == conversation.accountID())
        return {translated("You"), true};
    if (activity.displayName)
        return {inSentence(shownName(*activity.displayName))};
    if (activity.userId)
        for (const auto& member : conversation.membership.members())
            if (member.userId == activity.userId && member.user)
                return {inSentence(member.user->name())};
    return {translated("A member")};
}

QString groupChange(const MessageContent::Activity& activity) {
    if (activity.newName)
        return translated("Group renamed to %1").arg(shownName(*activity.newName));
    return activity.field == u"description" ? translated("Group description updated")
                                            : translated("Group details updated");
}

QString joinPolicy(const std::optional<QString>& policy) {
    if (policy == u"open_qr")
        return translated("Anyone with the link can join");
    if (policy == u"approval_required")
        return translated("New members need admin approval");
    if (policy == u"invite_disabled")
        return translated("Group invitations are off");
    return translated("Joining permissions changed");
}

QString roleChange(const Subject& subject, bool admin) {
    if (subject.isUser)
        return admin ? translated("You are now an admin") : translated("You are now a member");
    return (admin ? translated("%1 is now an admin") : translated("%1 is now a member")).arg(subject.name);
}

} // namespace

QString activityLine(const ChatMessage& message, const Conversation& conversation) {
    if (message.recalled())
        return message.isOwn(conversation.accountID())
                   ? translated("You recalled a message")
                   : translated("%1 recalled a message").arg(inSentence(message.author.name()));

    const auto event = message.content.eventType.value_or(QString());
    const auto activity = message.content.data ? *message.content.data : MessageContent::Activity();
    const auto subject = subjectOf(activity, conversation);
    if (event == u"group_created")
        return translated("Group created");
    if (event == u"ownership_transferred")
        return translated("Group ownership transferred");
    if (event == u"group_updated")
        return groupChange(activity);
    if (event == u"role_changed")
        return roleChange(subject, activity.newRole == u"admin");
    if (event == u"member_removed")
        return subject.isUser ? translated("You were removed from the group")
                              : translated("%1 was removed from the group").arg(subject.name);
    if (event == u"member_added" || event == u"member_joined")
        return translated("%1 joined the group").arg(subject.name);
    if (event == u"member_left")
        return translated("%1 left the group").arg(subject.name);
    if (event == u"join_policy_changed")
        return joinPolicy(activity.newPolicy);
    return message.preview();
}

namespace {

MessageFeature::Line activityOf(const ShownMessage& shown) {
    const auto& message = *shown.message;
    if (!message.recalled() && message.content.contentType != u"activity" && !message.approvalNotice())
        return {};
    return {.text = activityLine(message, shown.conversation)};
}

} // namespace

extern const MessageFeature activityFeature{.line = activityOf};
