#include "Pictures.h"
#include "SampleAreas.h"
#include "Service.h"

namespace service {

using namespace std::chrono_literals;

namespace {

class SampleContacts {
public:
    explicit SampleContacts(Service& service)
        : service(service)
        , elis(service.id("elis")) {}

    void build() {
        befriend();
        ask();
        prepareAgents();
        prepareGroups();
        prepareAccount();
        // Requests are counted in the list of contacts anyway, so these old ones need no notices.
        for (const auto& [id, request] : service.world.contactRequests)
            service.notices.remove(elis, id);
    }

private:
    void befriend() {
        for (const auto* name : {"maya", "ines", "tomas", "oskar", "hana", "nora", "paul", "scout",
                                 "Felix Berg", "Lucía Prado", "Omar Haddad", "Zoe Martin", "Ravi Patel"})
            service.contacts.connect(elis, service.id(name));
        service.contacts.change(elis, service.id("maya"), [](Relation& relation) {
            relation.starred = true;
            relation.sharingLevel = "personal";
        });
        service.contacts.block(elis, service.id("Milo Novak"), true);
        service.world.notes.add({.id = relationId(elis, service.id("oskar")),
                                 .phoneNumbers = {"+49 40 5550142"},
                                 .tags = {"Studio", "Parcels"},
                                 .notes = "Prefers a call before nine."});
        show("Lucía Prado", {"#f0b7c4", "#c98f6b", "#1d1a1f", "#31485f", Hair::bun});
        show("Felix Berg", {"#9fc7e8", "#efc7a6", "#b5803c", "#3f6f52", Hair::tousled});
        describe("Lucía Prado", "Paper, ink, and more paper.");
        describe("Felix Berg", "Out on the bike.");
    }

    void ask() {
        for (const auto* name : {"Kenji Watanabe", "Amara Nwosu"})
            describe(name, "New here. Say hello!");
        show("Amara Nwosu", {"#f2cf7e", "#6e4630", "#120f12", "#7a2f4d", Hair::longParted});
        service.contacts.ask(service.id("Kenji Watanabe"), elis);
        service.contacts.ask(service.id("Amara Nwosu"), elis, service.id("maya"));
        service.contacts.ask(elis, service.id("Greta Lund"));
    }

    void prepareAgents() {
        const auto atlas = service.id("atlas"), ledger = service.id("ledger");
        for (const auto* name : {"maya", "tomas", "ledger"})
            service.contacts.connect(atlas, service.id(name));
        service.contacts.ask(service.id("tomas"), ledger);
        service.contacts.ask(service.id("scout"), atlas);
        service.contacts.ask(atlas, service.id("ines"));
        connect("gmail").used = service.world.stamp(-3h);
        connect("google_calendar");
        connect("google_drive").missingScopes = {"google_drive.write"};
        service.world.grant(atlas, "gmail", true);
        auto settings =
            service.world.settings.find(elis) ? *service.world.settings.find(elis) : Settings{.id = elis};
        settings.primaryAssistantId = service.world.accounts.find(atlas)->assistant;
        service.world.settings.add(std::move(settings));
        // Maya hasn't written to her agent yet.
        auto& scout = service.world.accounts.edit(service.id("scout"));
        scout.unasked = true;
        service.world.settings.add({.id = service.id("maya"), .primaryAssistantId = scout.assistant});
    }

    void prepareGroups() {
        for (const auto& [id, chat] : service.world.chats)
            if (chat.title == "Launch week" && chat.member(elis))
                lead(service.world.chats.edit(id));
        const auto runners = service.group("Sunday runners", {"Kenji Watanabe", "Felix Berg", "Zoe Martin"});
        service.world.groupInvitations.add({.id = newId(),
                                            .chat = runners,
                                            .inviter = service.id("Kenji Watanabe"),
                                            .invitee = elis,
                                            .created = service.world.stamp(-2h),
                                            .expires = service.world.stamp(24h * 7)});
    }

    void lead(Chat& chat) {
        chat.metadata["owner_id"] = elis;
        chat.metadata["description"] = "Everything that has to be ready by Thursday.";
        chat.metadata["announcement_text"] = "We go live on Thursday at ten.";
        chat.member(elis)->role = "owner";
        chat.member(service.id("maya"))->role = "admin";
        service.world.joinRequests.add({.id = newId(),
                                        .chat = chat.id,
                                        .account = service.id("Sofie Holm"),
                                        .note = "Maya said you need someone for the photos."});
    }

    void prepareAccount() {
        service.world.signInMethods.add({.id = elis, .phone = "+4940555010", .providers = {"github"}});
        earn("grant_new_user_bonus", 2000, 24h * 30);
        earn("grant_credit_pack", 5000, 24h * 12);
        for (int day = 0; day < 24; ++day)
            earn("spend", -20 - day * 7 % 90, 24h * day + 3h, day % 5 == 0 ? "image_generation" : "llm");
    }

    void earn(const QString& type, qint64 amount, std::chrono::milliseconds ago,
              const std::optional<QString>& feature = {}) {
        service.world.credits.add(
            {.id = newId(),
             .account = elis,
             .type = type,
             .amount = amount,
             .created = service.world.stamp(-ago),
             .feature = feature,
             .chat = feature ? std::optional(service.direct("elis", "atlas")) : std::nullopt});
    }

    ConnectedService& connect(const QString& provider) {
        return service.world.connections.add({.id = elis + ' ' + provider,
                                              .account = elis,
                                              .provider = provider,
                                              .email = service.world.accounts.find(elis)->email,
                                              .created = service.world.stamp(-24h * 20)});
    }

    void show(const QString& name, const Portrait& portrait) {
        const auto& picture = service.world.storeMedia(
            {.id = newId(), .name = name + ".png", .type = "image/png"}, asPng(draw(portrait)));
        service.world.accounts.edit(service.id(name)).picture = picture.id;
    }

    void describe(const QString& name, const QString& bio) {
        service.world.accounts.edit(service.id(name)).bio = bio;
    }

    Service& service;
    const QString elis;
};

} // namespace

void makeSampleContacts(Service& service) {
    SampleContacts(service).build();
}

} // namespace service
