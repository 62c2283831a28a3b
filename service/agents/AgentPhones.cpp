#include "Areas.h"
#include "ManagedAgents.h"

#include <QRegularExpression>

namespace service {

using namespace std::chrono_literals;

namespace {

// In hundredths of a credit.
constexpr int monthlyPrice = 500, minutePrice = 10;
constexpr int includedMinutes = 60;

struct NumberRequest {
    QString phoneNumber;
};
BOOST_DESCRIBE_STRUCT(NumberRequest, (), (phoneNumber))

QString credits(qint64 atoms) {
    const auto text = QString::number(double(atoms) / 100, 'f', 2);
    return text.endsWith(".00") ? text.chopped(3) : text;
}

QJsonObject costs() {
    return {{"monthly_price_atoms", monthlyPrice},
            {"monthly_price_credits", credits(monthlyPrice)},
            {"included_minutes", includedMinutes},
            {"overage_atoms_per_minute", minutePrice},
            {"overage_credits_per_minute", credits(minutePrice)}};
}

QJsonObject shownLine(const PhoneLine& line, const QString& status = "active") {
    auto shown = costs();
    shown["id"] = line.line;
    shown["agent_user_id"] = line.id;
    shown["phone_number"] = line.number;
    shown["status"] = status;
    shown["included_minutes_remaining"] = line.minutesLeft;
    shown["paid_through"] = line.paidThrough;
    return shown;
}

QJsonValue phoneStatus(const Service& service, const Call& call) {
    const auto& agent = agentOf(service, call);
    const auto* line = service.world.phoneLines.find(agent.id);
    const auto* methods = service.world.signInMethods.find(call.caller.id);
    const auto phone = methods ? methods->phone : std::nullopt;
    QJsonObject status{{"agent_user_id", agent.id},
                       {"price", costs()},
                       {"owner_phone_verified", phone.has_value()},
                       {"can_call_owner", phone.has_value()},
                       {"default_area_code", "415"},
                       {"balance_credits", credits(service.world.creditsOf(call.caller.id))}};
    if (line)
        status["line"] = shownLine(*line);
    if (phone)
        status["owner_phone"] = *phone;
    return status;
}

bool isTaken(const World& world, const QString& number) {
    return std::ranges::any_of(world.phoneLines,
                               [&](const auto& entry) { return entry.second.number == number; });
}

QJsonValue numbersToGet(const Service& service, const Call& call) {
    agentOf(service, call);
    struct Place {
        const char* code;
        const char* city;
        const char* state;
    };
    static constexpr std::array places{Place{"415", "San Francisco", "CA"}, Place{"212", "New York", "NY"},
                                       Place{"312", "Chicago", "IL"}, Place{"206", "Seattle", "WA"},
                                       Place{"617", "Boston", "MA"}};
    const auto wanted = call.parameter("area_code");
    QJsonArray numbers;
    for (const auto& [code, city, state] : places)
        for (int last = 0; last < 4; ++last) {
            const auto number =
                QString("+1") + code + "555" + QStringLiteral("%1").arg(142 + 11 * last, 4, 10, QChar('0'));
            if ((wanted.isEmpty() ? last == 0 : wanted == code) && !isTaken(service.world, number))
                numbers.append(QJsonObject{{"phone_number", number}, {"locality", city}, {"region", state}});
        }
    QJsonObject choices{{"numbers", numbers}, {"price", costs()}};
    if (!wanted.isEmpty())
        choices["area_code"] = wanted;
    return choices;
}

QJsonValue buyNumber(Service& service, const Call& call) {
    const auto& agent = agentOf(service, call);
    const auto number = call.body<NumberRequest>().phoneNumber;
    const auto purchase = QString::fromUtf8(call.request.header("idempotency-key"));
    if (QUuid(purchase).isNull())
        throw Refusal{400, "A purchase needs a key."};
    if (const auto* line = service.world.phoneLines.find(agent.id)) {
        if (line->purchase == purchase && line->number == number)
            return shownLine(*line);
        throw Problem{409, "phone_line_already_exists", "This agent has a number.", {}};
    }
    static const QRegularExpression american("^\\+1[2-9][0-9]{9}$");
    if (!american.match(number).hasMatch() || isTaken(service.world, number))
        throw Problem{409, "phone_number_unavailable", "This number is taken.", {}};
    if (service.world.creditsOf(call.caller.id) < monthlyPrice)
        throw Problem{402, "insufficient_credits", "There are not enough credits.", {}};
    service.world.credits.add({.id = newId(),
                               .account = call.caller.id,
                               .type = "spend",
                               .amount = -monthlyPrice,
                               .created = service.world.stamp(),
                               .feature = "phone"});
    return shownLine(service.world.phoneLines.add({.id = agent.id,
                                                   .line = newId(),
                                                   .number = number,
                                                   .purchase = purchase,
                                                   .minutesLeft = includedMinutes,
                                                   .paidThrough = service.world.stamp(30 * 24h)}));
}

const PhoneLine& lineOf(const Service& service, const Account& agent) {
    const auto* line = service.world.phoneLines.find(agent.id);
    if (!line)
        throw Problem{409, "PHONE_LINE_CHANGED", "This agent has no number any more.", {}};
    return *line;
}

QJsonValue callOwner(Service& service, const Call& call) {
    const auto& agent = agentOf(service, call);
    const auto& line = lineOf(service, agent);
    const auto* methods = service.world.signInMethods.find(call.caller.id);
    if (!methods || !methods->phone)
        throw Problem{409, "phone_not_verified", "Verify your phone first.", {}};
    if (line.callEnds > service.world.stamp())
        throw Problem{409, "phone_call_in_progress", "The agent is on the phone.", {}};
    auto& called = service.world.phoneLines.edit(agent.id);
    called.callEnds = service.world.stamp(60s);
    called.minutesLeft = std::max(called.minutesLeft - 1, 0);
    // The local service can't call a phone, so the agent writes a message instead.
    service.agents.say(agent.id, service.chats.direct(call.caller.id, agent.id).id,
                       "I’m calling you at " + *methods->phone + ".");
    return QJsonObject{{"line_id", called.line}};
}

QJsonValue releaseNumber(Service& service, const Call& call) {
    const auto& agent = agentOf(service, call);
    const auto line = lineOf(service, agent);
    if (line.line != call.parameter("expected_line_id"))
        throw Problem{409, "PHONE_LINE_CHANGED", "This agent has another number now.", {}};
    service.world.phoneLines.remove(agent.id);
    return shownLine(line, "released");
}

} // namespace

void serveAgentPhones(Service& service) {
    auto& api = service.api;
    const QByteArray phone = "/users/me/agents/{agent}/phone";
    api.route("GET", phone, [&](const Call& call) { return phoneStatus(service, call); });
    api.route("GET", phone + "/available", [&](const Call& call) { return numbersToGet(service, call); });
    api.route("POST", phone, [&](const Call& call) { return buyNumber(service, call); });
    api.route("POST", phone + "/call", [&](const Call& call) { return callOwner(service, call); });
    api.route("DELETE", phone, [&](const Call& call) { return releaseNumber(service, call); });
}

} // namespace service
