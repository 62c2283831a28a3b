#include "Pictures.h"
#include "SampleAreas.h"
#include "Service.h"

namespace service {

namespace {

Account& makePerson(Service& service, const QString& name) {
    const auto username = foldedForSearch(name.section(' ', 0, 0));
    return service.world.accounts.add(
        {.id = newId(), .name = name, .username = username, .email = username + "@example.com"});
}

QString keep(Service& service, const QString& name, const QImage& picture) {
    return service.world
        .storeMedia({.id = newId(), .name = name + ".png", .type = "image/png"}, asPng(picture))
        .id;
}

Account& makeAgent(Service& service, const QString& name, const QString& owner, const QImage& emblem,
                   const QString& bio) {
    auto& account = service.world.accounts.edit(service.agent(name, owner).id);
    account.picture = keep(service, name, emblem);
    account.bio = bio;
    return account;
}

} // namespace

void makeSamplePeople(Service& service) {
    const std::pair<const char*, Portrait> portraits[]{
        {"Elis Moreau", {"#90cab0", "#e8bb9c", "#8a5a33", "#2f5c4d", Hair::tousled}},
        {"Maya Lindqvist", {"#eea98a", "#f2cdb4", "#4a2520", "#f7f2ec", Hair::longParted}},
        {"Inês Duarte", {"#a993df", "#8d5b3f", "#17141a", "#f3c04d", Hair::bun}},
        {"Tomás Rey", {"#83a8d6", "#d9a47f", "#2a211e", "#22344e", Hair::cropped}}};
    for (const auto& [name, portrait] : portraits) {
        auto& person = makePerson(service, name);
        person.picture = keep(service, person.username, draw(portrait));
    }
    for (const auto* name : {"Oskar Holm", "Hana Kato", "Nora Hayes", "Paul Mensah"})
        makePerson(service, name);
    const auto edit = [&](const char* name) -> Account& {
        return service.world.accounts.edit(service.id(name));
    };
    for (const auto* name : {"maya", "ines"})
        edit(name).present = true;
    edit("elis").bio = "Product, mostly. Trains, always.";
    edit("maya").bio = "Makes things simpler, then simpler again.";
}

void makeSampleAgents(Service& service) {
    auto& atlas = makeAgent(service, "Atlas", "elis", drawEmblem("#0f7f7e", "#c5f06a", "#2ee6cd"),
                            "Plans, books and remembers.");
    atlas.computer = {.client = newId(),
                      .machine = newId(),
                      .host = "studio",
                      .workspace = "atlas",
                      .engines = {{.id = "vyn"}, {.id = "codex", .auth = "sign_in_required"}}};
    makeAgent(service, "Ledger", "elis", drawEmblem("#c5520f", "#fde07a", "#ffa14e"),
              "Keeps the numbers straight.");
    makeAgent(service, "Scout", "maya", drawEmblem("#6a3dfb", "#ff8fb0", "#cf92ff"),
              "Tries everything before you do.");
}

} // namespace service
