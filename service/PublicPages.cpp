#include "Areas.h"
#include "Service.h"
#include "WebPages.h"

#include <algorithm>

namespace service {

namespace {

void refuse(const Reply& reply) {
    show(reply, "Nothing is here", "<p>This link no longer works.</p>", 404);
}

/// The program takes invitations only from the person's own hand.
QString explained(const QString& link) {
    return "<p>To accept, copy this link. In Vyn OS, press +, choose “Open QR code…” and paste it there.</p>"
           "<code>" +
           link.toHtmlEscaped() + "</code>";
}

void showInvitation(const Service& service, const Request& request, const Reply& reply) {
    const auto code = request.segment("code");
    const auto link = std::ranges::find_if(service.world.discoveries,
                                           [&](const auto& entry) { return entry.second.code == code; });
    const auto* invitation = service.world.invitations.find(code);
    if (link == service.world.discoveries.end() && !invitation)
        return refuse(reply);
    const auto& person = *service.world.accounts.find(invitation ? invitation->creator : link->first);
    show(reply, person.name.toHtmlEscaped(),
         "<p>invites you to Vyn OS.</p>" + explained("vynos://invite/" + code));
}

void showGroup(const Service& service, const Request& request, const Reply& reply) {
    const auto code = request.segment("code");
    const auto link = std::ranges::find_if(service.world.groupLinks,
                                           [&](const auto& entry) { return entry.second.code == code; });
    const auto* chat =
        link == service.world.groupLinks.end() ? nullptr : service.world.chats.find(link->first);
    if (!chat)
        return refuse(reply);
    show(reply, chat->title.toHtmlEscaped(),
         "<p>" + QString::number(chat->members.size()) + " members</p>" + explained("vynos://join/" + code));
}

/// Profiles stand at "/@username".
void showProfile(const Service& service, const Request& request, const Reply& reply) {
    const auto handle = request.segment("handle");
    const auto* account = handle.startsWith('@') ? service.world.accountNamed(handle.sliced(1)) : nullptr;
    if (!account || account->username.compare(handle.sliced(1), Qt::CaseInsensitive) != 0 ||
        service.contacts.discovery(*account).visibility != 1)
        return refuse(reply);
    show(reply, account->name.toHtmlEscaped(), "<p>" + account->bio.toHtmlEscaped() + "</p>");
}

} // namespace

void servePublicPages(Service& service) {
    auto& server = service.server;
    server.route("GET", "/invite/{code}",
                 [&](const auto& request, auto reply) { showInvitation(service, request, reply); });
    server.route("GET", "/join/{code}",
                 [&](const auto& request, auto reply) { showGroup(service, request, reply); });
    server.route("GET", "/{handle}",
                 [&](const auto& request, auto reply) { showProfile(service, request, reply); });
    server.route("GET", "/docs", [](const auto&, auto reply) {
        show(reply, "User guide",
             "<p>Write to people and agents from the list on the left. Agents answer, ask before they act, "
             "and "
             "build pages for you.</p>");
    });
    server.route("GET", "/pricing", [](const auto&, auto reply) {
        show(reply, "Credits", "<p>On this computer everything is free.</p>");
    });
}

} // namespace service
