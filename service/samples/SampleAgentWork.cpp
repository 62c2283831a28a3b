#include "Automations.h"
#include "SampleAreas.h"
#include "Service.h"

namespace service {

using namespace std::chrono_literals;

namespace {

struct Letter {
    const char* address;
    const char* name;
    const char* subject;
    const char* text;
};

constexpr std::array letters{
    Letter{"ines@duarte.example", "Inês Duarte", "Glaze samples",
           "Hello Atlas,\nthe six samples left the studio this morning. They should arrive before the "
           "weekend.\nInês"},
    Letter{"stay@oriente.example", "Hotel Oriente Lisbon", "Your stay, Friday to Sunday",
           "Thank you for booking with us. Check-in starts at 3 PM, breakfast is from 7 to 10:30."},
    Letter{"tickets@rail.example", "", "", "Your ticket is attached. Have a good journey."},
    Letter{"hello@kiln.example", "Kiln & Co.", "Your order has shipped",
           "Two bags of stoneware are on their way. The courier will send a time window."},
    Letter{"library@city.example", "City Library", "Two books are due on Friday",
           "“The Slow Train” and “Salt and Stone” can be renewed once, online or at the desk."},
    Letter{"news@ferry.example", "Ferry Times", "Winter timetable",
           "From Monday, the first boat leaves at 6:10. <b>Please</b> note that bicycles travel free: "
           "<a href=\"https://ferry.example\">read more</a>."},
    Letter{"office@studio.example", "Studio Office", "Invoice 2041",
           "Please find the invoice for December below.\n\nRoom: 240.00\nKiln: 38.50\nTotal: 278.50"}};

class SampleMailbox {
public:
    SampleMailbox(Service& service, const Account& agent)
        : service(service)
        , agent(agent) {}

    void fill() {
        service.world.mailboxes.add({.id = agent.id, .address = own});
        std::chrono::minutes age = 10min;
        for (const auto& letter : letters) {
            receive(letter.address, letter.name, letter.subject, letter.text, age);
            age += 7h;
        }
        // More emails than the program loads at once
        for (int day = 1; day <= 60; ++day)
            receive("news@ferry.example", "Ferry Times", QStringLiteral("Departures, %1 days ago").arg(day),
                    "All boats leave on time.", age + day * 24h);
        for (int count = 0; count < 3; ++count)
            service.world.mails.add({.id = newId(),
                                     .agent = agent.id,
                                     .folder = "sent",
                                     .address = own,
                                     .name = agent.name,
                                     .to = {letters[size_t(count)].address},
                                     .subject = QString("Re: ") + letters[size_t(count)].subject,
                                     .text = "Thank you! I’ve let Elis know.",
                                     .created = service.world.stamp(-(2h + count * 24h))});
    }

private:
    void receive(const QString& address, const QString& name, const QString& subject, const QString& text,
                 std::chrono::minutes age) {
        service.world.mails.add({.id = newId(),
                                 .agent = agent.id,
                                 .folder = "inbox",
                                 .address = address,
                                 .name = name,
                                 .to = {own},
                                 .subject = subject,
                                 .text = text,
                                 .created = service.world.stamp(-age)});
    }

    const QString own = "atlas@vyn.example";
    Service& service;
    const Account& agent;
};

} // namespace

void makeSampleAgentWork(Service& service) {
    const auto& atlas = *service.world.accountNamed("atlas");
    const auto& ledger = *service.world.accountNamed("ledger");
    SampleMailbox(service, atlas).fill();
    const QString zone = "Europe/Lisbon";
    schedule(service, {.id = newId(),
                       .agent = atlas.id,
                       .title = "Morning mail summary",
                       .schedule = "daily:07:30",
                       .zone = zone,
                       .lastStatus = "success"});
    schedule(service, {.id = newId(),
                       .agent = atlas.id,
                       .title = "Watch Lisbon fares",
                       .schedule = "every:180",
                       .zone = zone,
                       .enabled = false});
    schedule(service, {.id = newId(),
                       .agent = ledger.id,
                       .title = "Week’s spending",
                       .schedule = "weekly:fri:18:00",
                       .zone = zone,
                       .lastStatus = "failed"});
    service.world.phoneLines.add({.id = ledger.id,
                                  .line = newId(),
                                  .number = "+14155550142",
                                  .purchase = newId(),
                                  .minutesLeft = 46,
                                  .paidThrough = service.world.stamp(27 * 24h)});
}

} // namespace service
