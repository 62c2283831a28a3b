#include "InvitationSheetModel.h"

#include "APIRequest.h"
#include "ChatDestination.h"
#include "Clipboard.h"
#include "FileChooser.h"
#include "Invitations.h"
#include "LostReply.h"
#include "NetworkError.h"
#include "UserInput.h"

namespace {

struct GroupPreview {
    QString name;
    qint64 memberCount;
    /// "open_qr" or "approval_required".
    QString joinPolicy;
};
BOOST_DESCRIBE_STRUCT(GroupPreview, (), (name, memberCount, joinPolicy))

Task<Invitation> copiedCode() {
    co_return co_await Invitation::scan(co_await Clipboard::picture());
}

} // namespace

void InvitationSheetModel::begin() {
    group.setBinding([this] {
        const auto known = invitation();
        return known && known->kind == Invitation::Kind::group;
    });
    account.setBinding([session = store->session] { return session.currentProfile().label(); });
    link.onChange(this, &InvitationSheetModel::preview);
}

// Getting the link

void InvitationSheetModel::paste() {
    if (busy)
        return;
    failure = QString();
    if (const auto text = Clipboard::text(); Invitation::of(text))
        link = text;
    else if (const auto files = Clipboard::files(); !files.isEmpty())
        read(files.first());
    else
        scope.start(scan(copiedCode()));
}

void InvitationSheetModel::choose() {
    scope.start(chooseFile());
}

Task<> InvitationSheetModel::chooseFile() {
    try {
        const auto files =
            co_await chooseFiles({.title = tr("Choose Image"), .filters = {FileChoice::photos()}});
        if (!files.isEmpty())
            read(files.first());
    } catch (const std::exception& problem) {
        failure = describe(problem);
    }
}

bool InvitationSheetModel::drop(const QList<QUrl>& addresses) {
    if (busy || !link.value().isEmpty() || addresses.size() != 1)
        return false;
    read(addresses.first());
    return true;
}

void InvitationSheetModel::read(const QUrl& address) {
    if (busy)
        return;
    failure = QString();
    const auto text = address.toString(QUrl::FullyEncoded);
    if (address.isLocalFile())
        scope.start(scan(Invitation::scan(address.toLocalFile())));
    else if (Invitation::of(text))
        link = text;
    else
        failure = tr("Use a contact or group link.");
}

Task<> InvitationSheetModel::scan(Task<Invitation> work) {
    busy = true;
    try {
        link = (co_await std::move(work)).address();
    } catch (const std::exception&) {
        failure = tr("Choose one contact or group QR code.");
    }
    busy = false;
}

// Following the link

void InvitationSheetModel::preview() {
    const auto known = invitation();
    if (!group || checkingGroup)
        return;
    checkingGroup = true;
    failure = QString();
    scope.start(loadPreview(*known));
}

Task<> InvitationSheetModel::loadPreview(Invitation invitation) {
    try {
        const auto known = co_await store->session.read<GroupPreview>(
            APIRequest("/conversations/join/" + invitation.token + "/preview", HTTPMethod::get));
        needsApproval = known.joinPolicy == u"approval_required";
        if (known.name.isEmpty() || (!needsApproval && known.joinPolicy != u"open_qr"))
            throw NetworkError(NetworkError::Kind::invalidResponse);
        joinedChat = co_await store->session.get<Invitations>().ownGroup(invitation, known.name);
        joined = joinedChat.has_value();
        members = known.memberCount == 1 ? tr("1 member") : tr("%1 members").arg(known.memberCount);
        name = known.name;
    } catch (const std::exception&) {
        failure = tr("Couldn’t open this invitation.");
    }
    checkingGroup = false;
}

void InvitationSheetModel::accept() {
    const auto known = invitation();
    if (busy || !known || (group && name.value().isEmpty()))
        return;
    busy = true;
    failure = QString();
    scope.start(joinedChat ? openJoined(*joinedChat) : follow(*known));
}

Task<> InvitationSheetModel::openJoined(QString chat) {
    co_await showChat(chat);
    busy = false;
}

Task<> InvitationSheetModel::follow(Invitation invitation) {
    const UserAction userAction;
    try {
        const auto [outcome, chat] = co_await store->session.get<Invitations>().accept(invitation);
        if (outcome == Invitation::Result::Outcome::joined && !userAction.isLatest())
            result = tr("Joined group");
        else if (outcome == Invitation::Result::Outcome::joined)
            co_await showChat(chat);
        else
            co_await showResult(outcome == Invitation::Result::Outcome::added);
    } catch (const std::exception& problem) {
        failure = isOutage(problem) ? tr("Check your chats and contacts before retrying.")
                                    : tr("Couldn’t use this invitation.");
    }
    busy = false;
}

Task<> InvitationSheetModel::showResult(bool added) {
    result = added ? tr("Contact added") : tr("Request sent");
    if (directory.value())
        co_await (added ? directory->load({}) : directory->refreshCount());
}

Task<> InvitationSheetModel::showChat(QString chat) {
    auto& destination = store->session.get<ChatDestination>();
    if (!directory.value()) {
        // Don't wait for the result: opening the group closes the chat with the link, which deletes this
        // object.
        destination.open(chat);
        Q_EMIT done();
    } else if (co_await destination.show(chat)) {
        Q_EMIT done();
    } else if (!joined) {
        result = tr("Joined group");
    }
}

#include "moc_InvitationSheetModel.cpp"
