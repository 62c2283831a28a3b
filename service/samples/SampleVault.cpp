#include "SampleAreas.h"
#include "Service.h"

namespace service {

using namespace std::chrono_literals;

void makeSampleVault(Service& service) {
    const struct {
        const char* kind;
        const char* title;
        QJsonObject fields;
    } records[]{
        {"phone", "Mobile", {{"number", "+351 21 555 0123"}}},
        {"address",
         "Studio",
         {{"line1", "Rua das Flores 12"}, {"zip", "1200-195"}, {"city", "Lisbon"}, {"country", "Portugal"}}},
        {"address",
         "Parents",
         {{"line1", "Rua do Almada 240"}, {"zip", "4050-032"}, {"city", "Porto"}, {"country", "Portugal"}}},
        {"card",
         "Travel card",
         {{"cardholder_name", "Elis Moreau"},
          {"number", "4000000000004417"},
          {"expiry_month", "09"},
          {"expiry_year", "29"},
          {"security_code", "117"}}},
        {"card",
         "Studio card",
         {{"cardholder_name", "Moreau Studio"},
          {"number", "5500000000000092"},
          {"expiry_month", "03"},
          {"expiry_year", "28"}}},
        {"login",
         "Train tickets",
         {{"username", "elis@moreau.studio"},
          {"password", "seven-green-mugs-41"},
          {"websites", QJsonArray{"trains.example", "seats.example"}}}},
        {"login",
         "Studio door",
         {{"username", "elis"}, {"password", "paper-boat-at-noon"}, {"websites", QJsonArray()}}}};
    auto age = 0min;
    for (const auto& record : records)
        service.world.vault.add({.id = newId(),
                                 .account = service.id("elis"),
                                 .kind = record.kind,
                                 .title = record.title,
                                 .fields = record.fields,
                                 .changed = service.world.stamp(-(age += 1min))});
}

} // namespace service
