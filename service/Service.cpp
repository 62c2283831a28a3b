#include "Service.h"

#include "Areas.h"

#include <QDir>

using namespace service;

namespace {

/// Creates a folder for people's messages, which other users of the computer can't read.
const QString& closed(const QString& folder) {
    QDir().mkpath(folder);
    QFile::setPermissions(folder, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    return folder;
}

} // namespace

Service::Service()
    : Service(Certificate::temporary(), {}, 0) {}

Service::Service(const QString& folder, quint16 port)
    : Service(Certificate::in(closed(folder)), folder, port) {
    server.keepRequests(false);
}

Service::Service(const Certificate& certificate, const QString& folder, quint16 port)
    : server(certificate, port)
    , world(folder)
    , node(server, certificate, folder) {
    serveSignIn(*this);
    serveSignInPages(*this);
    serveProfiles(*this);
    servePeople(*this);
    servePermissions(*this);
    serveAgents(*this);
    serveRuntimes(*this);
    serveAgentTool(*this);
    serveCloudComputers(*this);
    serveAgentMail(*this);
    serveAgentPhones(*this);
    serveAutomations(*this);
    serveArtifacts(*this);
    serveGroups(*this);
    serveInvitations(*this);
    serveReports(*this);
    serveSecurity(*this);
    serveNotifications(*this);
    servePosts(*this);
    serveCredits(*this);
    serveConnectors(*this);
    serveVault(*this);
    servePublicPages(*this);
    serveSettings(*this);
    serveConversations(*this);
    serveMessages(*this);
    serveSending(*this);
    serveForwarding(*this);
    serveCalls(*this);
    serveVoices(*this);
    serveStickers(*this);
    serveLinkPreviews(*this);
    serveLiveLocations(*this);
    serveMaps(*this);
    serveDecisions(*this);
    serveSearch(*this);
    serveMedia(*this);
    serveFileLibrary(*this);
}

const Account& Service::person(const QString& name) {
    const auto username = foldedForSearch(name.section('@', 0, 0)).replace(' ', '.');
    if (const auto* known = world.accountNamed(name.contains('@') ? name : username))
        return *known;
    auto words = username.split('.', Qt::SkipEmptyParts);
    for (auto& word : words)
        word.front() = word.front().toUpper();
    const auto& added = world.accounts.add({.id = newId(),
                                            .name = name.contains(' ') ? name : words.join(' '),
                                            .username = username,
                                            .email = name.contains('@') ? name : username + "@example.com"});
    if (welcome)
        welcome(added);
    return added;
}

const Account& Service::agent(const QString& name, const QString& owner) {
    const auto username = foldedForSearch(name).replace(' ', '.');
    if (const auto* known = world.accountNamed(username))
        return *known;
    return world.accounts.add(
        {.id = newId(), .name = name, .username = username, .owner = id(owner), .assistant = newId()});
}

Sessions::Tokens Service::signIn(const QString& name) {
    return sessions.begin(id(name));
}

QString Service::code(const QString& email) const {
    const auto* code = world.codes.find(email.toLower());
    return code ? code->code : QString();
}

void Service::rejectTokens(const QString& name) {
    sessions.revoke(id(name));
    for (auto* channel : hub.channels(id(name)))
        channel->close(4001, "The token was rejected.");
}

void Service::drop(const QString& name) {
    for (auto* channel : hub.channels(id(name)))
        channel->cut();
}

QString Service::direct(const QString& name, const QString& other) {
    return chats.direct(id(name), id(other)).id;
}

QString Service::group(const QString& title, const std::vector<QString>& names) {
    std::vector<QString> members;
    for (const auto& name : names)
        members.push_back(id(name));
    return chats.group(title, members).id;
}

QString Service::say(const QString& chat, const QString& name, const QString& text) {
    return chats.say(*world.chats.find(chat), {.author = id(name), .content = textContent(text)}).id;
}
