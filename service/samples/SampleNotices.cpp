#include "SampleAreas.h"
#include "SampleTalk.h"

#include <algorithm>

namespace service {

using namespace std::chrono_literals;

namespace {

/// A group chat with many unread messages. Three of them mention Elis.
void makeLisbonTrip(Service& service, SampleFiles& files) {
    SampleTalk talk(service, files, service.group("Lisbon trip", {"ines", "maya", "hana", "elis"}));
    talk.say("ines", 52h, "Three days in May, and you all stay at my place. No discussion.");
    talk.say("elis", 51h, "None from me!");
    talk.say("maya", 51h - 2min, "I’ll bring the maps.");
    talk.everyoneReads();
    std::chrono::seconds ago = 7h;
    const auto say = [&](const char* author, const QString& text) {
        const bool asksElis = text.startsWith("@Elis");
        talk.say(author, ago, text,
                 {.mentions = asksElis ? std::vector<QString>{"elis"} : std::vector<QString>()});
        ago -= 2min;
    };
    say("maya", "Morning! I’ve looked at the trains.");
    say("maya", "@Elis Moreau, window or aisle? There are two of each left.");
    say("hana", "Aisle for me, I like to walk around.");
    say("ines", "The night train is slow, but the breakfast is good.");
    say("maya", "How slow?");
    say("ines", "You’ll finish a book.");
    say("hana", "Then I’ll bring two.");
    say("ines", "Bring shoes for hills, too. It’s all hills.");
    say("maya", "And if it rains?");
    say("ines", "Then we’ll go and see the tiles. There’s a whole museum of them.");
    say("hana", "I hope it rains.");
    say("ines", "@Elis Moreau, you know the ferry people. Can you ask about the first boat on Saturday?");
    say("maya", "How early is the first boat?");
    say("ines", "Don’t ask.");
    say("hana", "She means six.");
    say("maya", "Six!");
    say("ines", "The light is worth it.");
    say("hana", "So is the coffee on board.");
    say("maya", "You always say that about coffee on boats.");
    say("hana", "And it’s always true.");
    say("ines", "Dinner on Friday: the small place by the stairs, eight o’clock.");
    say("ines", "@Elis Moreau, is there anything you don’t eat?");
    say("maya", "Olives. Elis gives them all to me.");
}

} // namespace

void makeSampleNotices(Service& service) {
    SampleFiles files(service.world);
    makeLisbonTrip(service, files);

    const auto elis = service.id("elis");
    const auto add = [&](Notice notice, std::chrono::milliseconds ago) {
        notice.account = elis;
        notice.created = service.world.stamp(-ago);
        service.notices.add(std::move(notice));
    };
    const auto launch = std::ranges::find_if(service.world.chats, [](const auto& entry) {
                            return entry.second.title == u"Launch week";
                        })->first;
    add({.source = "delivery",
         .subject = newId(),
         .title = "Scout could not reply",
         .body = "The answer in Launch week took too long. Ask again when the build has finished.",
         .chat = launch,
         .data = {{"type", "reply_failure"}}},
        5h);
    add({.source = "activity",
         .subject = newId(),
         .title = "Invoices filed",
         .body = "Ledger has filed three invoices: the printer, the courier and the room for Thursday. "
                 "Together they "
                 "come to 1,284.50. Nothing is overdue, and last month’s receipts are in the same folder.",
         .read = true},
        22h);
}

} // namespace service
