#include "Invitations.h"

#include "ChatEvents.h"
#include "Inbox.h"
#include "InviteLink.h"
#include "LostReply.h"
#include "NetworkError.h"
#include "StartAndWait.h"

Invitations::Invitations(Session session)
    : SessionPart(std::move(session)) {
    connect(&this->session.get<ChatEvents>(), &ChatEvents::received, this, [this](const ChatEvent& event) {
        if (event.type == u"connected" || event.type == u"group_invitation.updated")
            revision = revision + 1;
    });
}

std::optional<ChatInvitation> Invitations::known(const QUuid& id) const {
    const auto found = loaded.find(id);
    return found == loaded.end() ? std::nullopt : std::optional(found->second);
}

Task<ChatInvitation> Invitations::load(QUuid id) {
    const auto found = co_await session.read<std::optional<ChatInvitation>>(
        APIRequest(ChatInvitation::path(id), HTTPMethod::get));
    if (!found || found->id != id)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    loaded.insert_or_assign(id, *found);
    co_return *found;
}

Task<std::optional<QString>> Invitations::answer(ChatInvitation invitation, Action action) {
    const auto joined = std::make_shared<std::optional<QString>>();
    co_await startAndWait(scope, [this, invitation, action, joined]() -> Task<> {
        *joined = co_await send(invitation, action);
        revision = revision + 1;
        if (action == Action::join)
            scope.start(session.get<Inbox>().load({}));
    });
    co_return *joined;
}

Task<std::optional<QString>> Invitations::send(ChatInvitation invitation, Action action) {
    // `join` compares the chat in the response with the one in the invitation.
    if (action == Action::join && invitation.conversationId)
        co_return co_await join(invitation);
    const auto outcome = action == Action::join      ? u"accepted"
                         : action == Action::decline ? u"declined"
                                                     : u"withdrawn";
    co_await changeAndVerify(
        [&] { return session.perform(ChatInvitation::request(action, invitation.id)); },
        [&]() -> Task<bool> { co_return (co_await load(invitation.id)).status == outcome; });
    co_return std::nullopt;
}

/// If the response is lost, reloads the invitation to find out whether the user has joined.
Task<std::optional<QString>> Invitations::join(ChatInvitation invitation) {
    std::optional<ChatInvitation::Acceptance> acceptance;
    std::exception_ptr failure;
    try {
        acceptance = co_await session.read<ChatInvitation::Acceptance>(
            ChatInvitation::request(Action::join, invitation.id));
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    if (failure) {
        try {
            acceptance = invitation.proven(co_await load(invitation.id));
        } catch (const std::exception&) {
            std::rethrow_exception(failure);
        }
    }
    co_return invitation.joinedGroup(*acceptance);
}

Task<std::optional<QString>> Invitations::ownGroup(Invitation link, QString name) {
    const auto chats = session.get<Inbox>().chats.value();
    for (const auto& chat : chats) {
        if (chat.type != u"group" || chat.title != name)
            continue;
        try {
            const auto own =
                co_await session.read<InviteLink::Group>(InviteLink::ofGroup(chat.conversationId));
            if (own.inviteCode == link.token)
                co_return chat.conversationId;
        } catch (const std::exception&) {
            // The user may still join by the link, which does no harm to members.
        }
    }
    co_return std::nullopt;
}

Task<Invitation::Result> Invitations::accept(Invitation invitation) {
    const auto result = std::make_shared<Invitation::Result>();
    co_await startAndWait(scope, [this, invitation, result]() -> Task<> {
        *result = co_await Invitation::accept(invitation, session);
    });
    co_return *result;
}

#include "moc_Invitations.cpp"
