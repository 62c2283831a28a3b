#include "NetworkError.h"
#include "SignedInUser.h"
#include "VynContact.h"
#include "VynGrants.h"
#include "VynRequests.h"

#include <gmock/gmock.h>

using service::Fault;
using testing::ElementsAre;

namespace {

const QString vyn = "10000000-0000-4000-8000-000000000001", harbor = "10000000-0000-4000-8000-000000000002",
              ines = "10000000-0000-4000-8000-000000000003", elis = "10000000-0000-4000-8000-000000000004";

VynRequest asked() {
    return {.requestId = "r_1",
            .vynUserId = vyn,
            .requesterUserId = ines,
            .sourceVynUserId = harbor,
            .kind = "vyn_communication",
            .state = "asked",
            .version = 1};
}

bool isUnavailable(Task<> work) {
    try {
        await(std::move(work));
    } catch (const std::exception& failure) {
        return NetworkError::is(failure, NetworkError::Kind::unavailable);
    }
    return false;
}

} // namespace

TEST(VynRequestTest, MatchesOnlyIfOpenAndWellFormed) {
    EXPECT_TRUE(asked().matches(vyn, true));
    EXPECT_TRUE(asked().matches(harbor, false));
    EXPECT_FALSE(asked().matches(vyn, false));
    EXPECT_FALSE(asked().matches(ines, false)) << "the request comes from her agent";
    const std::pair<const char*, std::function<void(VynRequest&)>> faults[] = {
        {"id", [](auto& request) { request.requestId = "r/1"; }},
        {"version", [](auto& request) { request.version = -1; }},
        {"outcome", [](auto& request) { request.outcome = "approved"; }},
        {"kind", [](auto& request) { request.kind = "friendship"; }},
        {"source", [](auto& request) { request.sourceVynUserId = '{' + harbor + '}'; }},
        {"itself", [](auto& request) { request.sourceVynUserId = vyn; }},
        {"target", [](auto& request) { request.targetAccount = {.userId = harbor}; }},
        {"account", [](auto& request) { request.sourceAccount = {.userId = ines}; }}};
    for (const auto& [name, spoil] : faults) {
        auto request = asked();
        spoil(request);
        EXPECT_FALSE(request.matches(vyn, true)) << name;
    }
}

TEST(VynRequestTest, DescribesTheOtherAccount) {
    using Peer = VynRequest::Peer;
    auto request = asked();
    EXPECT_EQ(request.identity(vyn, {}), "Vyn");
    request.requesterDisplayName = "Inês";
    EXPECT_EQ(request.identity(vyn, {}), "Vyn by Inês");
    EXPECT_EQ(request.identity(vyn, Peer{.username = "harbor"}), "@harbor · Vyn by Inês");
    request.sourceAccount = {.userId = harbor, .kind = "vyn", .creatorUsername = "ines", .username = "port"};
    EXPECT_EQ(request.identity(vyn, Peer{.username = "harbor"}), "@port · Vyn by @ines");
    EXPECT_EQ(request.identity(vyn, Peer{.available = false}), "");
    // As seen by the agent that has sent the request
    EXPECT_EQ(request.identity(harbor, {}), "");
    EXPECT_EQ(request.identity(harbor, Peer{.kind = "person", .username = "maya"}), "@maya");
    request.sourceVynAvailable = false;
    EXPECT_FALSE(request.available(vyn));
    EXPECT_TRUE(request.available(harbor));
    EXPECT_EQ(request.identity(vyn, {}), "");
}

TEST(VynRequestTest, OffersOnlyPossibleActions) {
    const auto request = asked();
    VynRequests known{.owner = elis, .vyn = vyn, .items = {request}};
    EXPECT_TRUE(known.canBlock(request));
    auto own = request;
    own.sourceAccount = {.userId = harbor, .creatorUserId = vyn};
    EXPECT_FALSE(known.canBlock(own)) << "the agent has created that account";
    own = request;
    own.sourceVynUserId.reset();
    own.requesterUserId = elis;
    EXPECT_FALSE(known.canBlock(own) || known.canAnswer(own))
        << "the user has sent the request to their own agent";

    const VynContact maya{.account = vyn, .owner = elis, .peer = {.userId = ines, .kind = "person"}};
    EXPECT_TRUE(known.canInvite(maya));
    auto other = maya;
    other.peer.userId = harbor;
    EXPECT_FALSE(known.canInvite(other)) << "there is an open request from this account";
    for (const auto spoil : {+[](VynContact& contact) { contact.connected = true; },
                             +[](VynContact& contact) { contact.blocked = true; },
                             +[](VynContact& contact) { contact.peer.available = false; },
                             +[](VynContact& contact) { contact.peer.kind = "bot"; },
                             +[](VynContact& contact) { contact.peer.creatorUserId = vyn; }}) {
        other = maya;
        spoil(other);
        EXPECT_FALSE(known.canInvite(other));
    }
}

TEST(VynRequestTest, ReadsAllPages) {
    SignedInUser nora;
    auto& service = nora.service;
    const auto atlas = service.agent("Atlas", "nora").id;
    for (int asker = 0; asker < 60; ++asker)
        service.contacts.ask(service.id("Person " + QString::number(asker)), atlas);
    // The service also lists requests to the user's other agents.
    service.contacts.ask(service.id("maya"), service.agent("Ledger", "nora").id);
    service.contacts.ask(atlas, service.id("maya"));
    const auto known = await(VynRequests::load(atlas, nora.session()));
    EXPECT_EQ(known.items.size(), 61);
    EXPECT_TRUE(known.canWithdraw);
    EXPECT_FALSE(known.isReceived(known.items.back()));
    EXPECT_EQ(service.server.requests("GET", "/api/v1/permissions/requests").size(), 3);

    using Action = VynRequests::Action;
    const auto received = known.items.front().id(), sent = known.items.back().id();
    EXPECT_TRUE(isUnavailable(VynRequests::respond(known, received, Action::withdraw, nora.session())));
    EXPECT_TRUE(isUnavailable(VynRequests::respond(known, sent, Action::approve, nora.session())));
    EXPECT_TRUE(isUnavailable(VynRequests::blockSender(known, sent, nora.session())));

    // The service claims that there are more requests, but sends none.
    service.server.fault("GET", "/api/v1/permissions/requests",
                         {.kind = Fault::refused, .status = 200, .body = R"({"items":[],"has_more":true})"});
    EXPECT_THROW(await(VynRequests::load(atlas, nora.session())), NetworkError);
    service.server.fault("GET", "/api/v1/permissions",
                         {.kind = Fault::refused,
                          .status = 200,
                          .body = R"({"protocol":2,"authority":"relationship","available":true,
                                      "capabilities":[]})"});
    EXPECT_THROW(await(VynRequests::load(atlas, nora.session())), NetworkError);
}

TEST(VynGrantsTest, ListsConnectorsThatCanBeGrantedOrRevoked) {
    const VynGrants grants{.agentUserId = vyn,
                           .grants = {{vyn, "outlook", "creator"},
                                      {vyn, "plaid", "creator"},
                                      {vyn, "github", "default"},
                                      {vyn, "spotify", "creator"},
                                      {vyn, "a b", "creator"}}};
    QStringList shown;
    for (const auto& service : grants.services(vyn, {"gmail", "github", "plaid", "composio_linkedin"}))
        shown += service.name + (service.granted ? " on" : " off");
    EXPECT_THAT(shown, ElementsAre("GitHub off", "Gmail off", "Outlook on", "plaid on"));
    EXPECT_THROW(grants.services(harbor, {}), NetworkError);
    EXPECT_THROW((VynGrants{.agentUserId = vyn, .grants = {{harbor, "gmail", "creator"}}}.services(vyn, {})),
                 NetworkError);
}

TEST(VynContactTest, LoadsValidContactsSortedByName) {
    SignedInUser nora;
    nora.service.agent("Atlas", "nora");
    const auto atlas = await(ManagedVyn::load(nora.session())).front();
    const auto row = [&](const QString& id, const QString& name, const QString& more = "") {
        return QString(R"({"account_user_id":"%1","other_account":{"user_id":"%2","kind":"person",
                           "display_name":"%3"%4},"is_contact":true,"can_edit":true,"sharing_level":"basics",
                           "starred":false,"messages_only":false,"hide_my_posts":false,
                           "hide_their_posts":false})")
            .arg(atlas.profile.id, id, name, more);
    };
    const QStringList rows{row(ines, "Anna 10"), row(elis, "anna 2"),
                           row(harbor, "Zoe", R"(,"available":false)"), row("nobody", "No id"),
                           row(atlas.profile.id, "Itself")};
    nora.service.server.fault(
        "GET", "/api/v1/permissions/accounts/{account}/settings",
        {.kind = Fault::refused,
         .status = 200,
         .body =
             QString(R"({"rows":[%1],"candidates":[%2]})").arg(rows.join(','), row(ines, "Twice")).toUtf8()});
    const auto contacts = await(VynContact::load(atlas, nora.session()));
    QStringList names;
    for (const auto& contact : contacts)
        names += contact.name();
    EXPECT_THAT(names, ElementsAre("anna 2", "Anna 10", "Unavailable"));
    EXPECT_FALSE(contacts.back().canEdit);

    using Change = VynContact::Change;
    EXPECT_TRUE(isUnavailable(VynContact::apply(contacts.back(), Change::block, nora.session())));
    EXPECT_TRUE(isUnavailable(VynContact::apply(contacts.front(), Change::unblock, nora.session())));
    auto bot = contacts.front();
    bot.peer.kind = "bot";
    EXPECT_TRUE(isUnavailable(VynContact::apply(bot, Change::disconnect, nora.session())));
}
