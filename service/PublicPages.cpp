#include "PublicPages.h"

#include "Areas.h"
#include "Library.h"
#include "Service.h"
#include "WebPages.h"

#include <QUrlQuery>
#include <algorithm>

namespace service {

namespace {

void refuse(const Reply& reply) {
    show(reply, "Nothing is here", "<p>This link no longer works.</p>", 404);
}

/// People have to paste the link themselves, because the program doesn't accept invitations from a browser.
QString explained(const QString& link) {
    return "<p>To accept, copy this link. In Vyn OS, press +, choose “Open QR code…” and paste it there.</p>"
           "<code>" +
           link.toHtmlEscaped() + "</code>";
}

std::optional<PublicPage> invitation(const Service& service, const QString& code) {
    const auto link = std::ranges::find_if(service.world.discoveries,
                                           [&](const auto& entry) { return entry.second.code == code; });
    const auto* invitation = service.world.invitations.find(code);
    if (link == service.world.discoveries.end() && !invitation)
        return {};
    return PublicPage{.title =
                          service.world.accounts.find(invitation ? invitation->creator : link->first)->name,
                      .text = "Invites you to Vyn OS"};
}

std::optional<PublicPage> group(const Service& service, const QString& code) {
    const auto link = std::ranges::find_if(service.world.groupLinks,
                                           [&](const auto& entry) { return entry.second.code == code; });
    const auto* chat =
        link == service.world.groupLinks.end() ? nullptr : service.world.chats.find(link->first);
    if (!chat)
        return {};
    const auto count = chat->members.size();
    return PublicPage{.title = chat->title,
                      .text = QString::number(count) + (count == 1 ? " member" : " members")};
}

/// Profiles have the path "/@username".
std::optional<PublicPage> profile(const Service& service, const QString& handle) {
    const auto* account = handle.startsWith('@') ? service.world.accountNamed(handle.sliced(1)) : nullptr;
    if (!account || account->username.compare(handle.sliced(1), Qt::CaseInsensitive) != 0 ||
        service.contacts.discovery(*account).visibility != 1)
        return {};
    return PublicPage{.title = account->name, .text = account->bio};
}

std::optional<PublicPage> post(const Service& service, const QString& code) {
    const auto found = std::ranges::find_if(service.world.posts, [&](const auto& entry) {
        return entry.second.shareId == code && entry.second.visibility == u"public";
    });
    if (found == service.world.posts.end())
        return {};
    QStringList texts;
    for (const QJsonValue part : found->second.content)
        if (const auto text = part["text"].toString(); !text.isEmpty())
            texts += text;
    return PublicPage{.title = service.world.accounts.find(found->second.author)->name,
                      .text = texts.join('\n')};
}

std::optional<PublicPage> file(const Service& service, const QString& id, const QUrl& link) {
    const auto* media = sharedFile(service.world, id, QUrlQuery(link).queryItemValue("invitation"));
    if (!media)
        return {};
    return PublicPage{.title = media->name,
                      .text = "Shared by " + service.world.accounts.find(media->owner)->name};
}

/// `link` opens the subject of the page in the program.
void show(const Reply& reply, const std::optional<PublicPage>& page, const QString& link = {}) {
    if (!page)
        return refuse(reply);
    show(reply, page->title.toHtmlEscaped(),
         "<p>" + page->text.toHtmlEscaped() + "</p>" + (link.isEmpty() ? QString() : explained(link)));
}

} // namespace

std::optional<PublicPage> publicPage(const Service& service, const QUrl& link) {
    const auto words = link.path().split('/');
    if (link.scheme() != "https" || link.authority() != service.server.host() || words.size() > 3)
        return {};
    if (words.size() == 2)
        return profile(service, words[1]);
    if (words.value(1) == "invite")
        return invitation(service, words[2]);
    if (words.value(1) == "join")
        return group(service, words[2]);
    if (words.value(1) == "p")
        return post(service, words[2]);
    return words.value(1) == "f" ? file(service, words[2], link) : std::nullopt;
}

void servePublicPages(Service& service) {
    auto& server = service.server;
    server.route("GET", "/invite/{code}", [&](const Request& request, const Reply& reply) {
        const auto code = request.segment("code");
        show(reply, invitation(service, code), "vynos://invite/" + code);
    });
    server.route("GET", "/join/{code}", [&](const Request& request, const Reply& reply) {
        const auto code = request.segment("code");
        show(reply, group(service, code), "vynos://join/" + code);
    });
    server.route("GET", "/{handle}", [&](const Request& request, const Reply& reply) {
        show(reply, profile(service, request.segment("handle")));
    });
    server.route("GET", "/p/{post}", [&](const Request& request, const Reply& reply) {
        show(reply, post(service, request.segment("post")));
    });
    server.route("GET", "/explore/apps/{app}", [](const auto&, auto reply) {
        show(reply, "Mini app", "<p>The service on this computer has no mini apps to open.</p>");
    });
    server.route("GET", "/app/settings/connectors", [](const auto&, auto reply) {
        show(reply, "Connectors",
             "<p>Here you would choose the files that your agents may use. The service on this computer only "
             "plays the services that it connects, and they hold no files.</p>");
    });
    server.setFallback([](const auto&, auto reply) { refuse(reply); });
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
