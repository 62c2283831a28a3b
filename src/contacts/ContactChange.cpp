#include "ContactChange.h"

#include "APIRequest.h"
#include "LostReply.h"

namespace {

/// The response to `ContactAction::add`.
struct Response {
    std::optional<QString> status;
    std::optional<QString> state;
};
BOOST_DESCRIBE_STRUCT(Response, (), (status, state))

/// Returns the status of the user's relationship to the person, or empty for a stranger.
Task<QString> standing(Session session, QString person) {
    const auto known =
        co_await session.read<Person>(APIRequest("/users/" + pathSegment(person), HTTPMethod::get));
    co_return known.relationship ? known.relationship->status : QString();
}

/// Returns whether the relationship status shows that the action has been carried out.
bool isCarriedOut(ContactAction action, const QString& standing) {
    const bool isContact = standing == u"connected";
    switch (action) {
    case ContactAction::add:
        return isContact || standing == u"request_pending";
    case ContactAction::accept:
        return isContact;
    case ContactAction::remove:
        return !isContact;
    case ContactAction::decline:
        return !isContact && standing != u"incoming_request";
    case ContactAction::cancel:
        return !isContact && standing != u"request_pending";
    case ContactAction::block:
        return standing == u"blocked";
    case ContactAction::unblock:
        return standing != u"blocked";
    }
    return false;
}

} // namespace

Task<bool> addContact(Session session, Person person) {
    bool isContact = false;
    co_await changeAndVerify(
        [&]() -> Task<> {
            const auto response = co_await session.read<Response>(requestFor(ContactAction::add, person));
            isContact = response.status == u"trusted" || response.state == u"approved";
        },
        [&]() -> Task<bool> {
            const auto now = co_await standing(session, person.id);
            isContact = isCarriedOut(ContactAction::accept, now);
            co_return isCarriedOut(ContactAction::add, now);
        });
    co_return isContact;
}

Task<> changeContact(Session session, ContactAction action, Person person,
                     std::optional<ContactRequest> request) {
    const auto change = requestFor(action, person, request);
    co_await changeAndVerify(
        [&] { return session.perform(change); },
        [&]() -> Task<bool> { co_return isCarriedOut(action, co_await standing(session, person.id)); });
}
