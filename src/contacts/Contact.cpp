#include "Contact.h"

#include "APIRequest.h"
#include "NetworkError.h"
#include "Translated.h"

namespace {

QString requestID(const Person& person, const std::optional<ContactRequest>& request) {
    if (!request || request->contact.person.id != person.id || request->requestId.value_or("").isEmpty())
        throw NetworkError(NetworkError::Kind::invalidResponse);
    return *request->requestId;
}

APIRequest answer(const QString& action, const Person& person, const std::optional<ContactRequest>& request) {
    const auto id = requestID(person, request);
    return APIRequest("/contacts/requests/" + pathSegment(person.id), HTTPMethod::post)
        .json({{"action", action}, {"request_id", id}});
}

} // namespace

QString ContactRequest::summary() const {
    if (introducedBy)
        return translated("Introduced by %1").arg(introducedBy->name());
    return isIntroduction() ? translated("Introduction") : translated("Contact request");
}

QString titleOf(ContactAction action) {
    switch (action) {
    case ContactAction::remove:
        return translated("Remove contact");
    case ContactAction::block:
        return translated("Block");
    case ContactAction::unblock:
        return translated("Unblock");
    case ContactAction::add:
        return translated("Add contact");
    case ContactAction::accept:
        return translated("Accept");
    case ContactAction::decline:
        return translated("Decline");
    case ContactAction::cancel:
        return translated("Cancel request");
    }
    return {};
}

APIRequest requestFor(ContactAction action, const Person& person,
                      const std::optional<ContactRequest>& request) {
    const auto id = pathSegment(person.id);
    const auto block = "/users/" + id + "/block";
    switch (action) {
    case ContactAction::remove:
        return {"/permissions/contacts/" + id + "/disconnect", HTTPMethod::post};
    case ContactAction::block:
        return {block, HTTPMethod::post};
    case ContactAction::unblock:
        return {block, HTTPMethod::delete_};
    case ContactAction::add:
        if (person.kind == u"agent")
            return APIRequest("/permissions/vyns/" + id + "/requests", HTTPMethod::post).json({});
        return {"/contacts/people/" + id + "/connect", HTTPMethod::post};
    case ContactAction::accept:
        return answer("accept", person, request);
    case ContactAction::decline:
        return answer("decline", person, request);
    case ContactAction::cancel:
        return APIRequest("/permissions/requests/" + pathSegment(requestID(person, request)) + "/withdraw",
                          HTTPMethod::post)
            .json({});
    }
    throw NetworkError(NetworkError::Kind::invalidResponse);
}
