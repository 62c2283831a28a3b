#include "Codes.h"

#include "Service.h"

#include <QRandomGenerator>
#include <QRegularExpression>

namespace service {

using namespace std::chrono_literals;

void checkMailAddress(const QString& address) {
    static const QRegularExpression form(QRegularExpression::anchoredPattern("[^@\\s,;<>]+@[^@\\s,;<>]+"));
    if (!form.match(address).hasMatch())
        throw Refusal{400, "Enter a valid email address."};
}

void sendCode(Service& service, const QString& id, const QString& address) {
    auto& codes = service.world.codes;
    auto sent = codes.find(id) ? *codes.find(id) : SentCode{.id = id};
    sent.code = QStringLiteral("%1").arg(QRandomGenerator::system()->bounded(1000000), 6, 10, QChar('0'));
    sent.expires = service.world.stamp(codeLifetime);
    codes.add(sent);
    if (service.sendCode)
        service.sendCode(address, sent.code);
}

bool useCode(World& world, const QString& id, const QString& code) {
    constexpr int triesInARow = 5;
    const auto* sent = world.codes.find(id);
    if (!sent)
        return false;
    if (sent->pause > world.stamp())
        throw Refusal{429, "Too many wrong codes. Try again in a minute."};
    if (sent->expires > world.stamp() && sent->code == code) {
        world.codes.remove(id);
        return true;
    }
    auto& failed = world.codes.edit(id);
    if (++failed.failures % triesInARow == 0)
        failed.pause = world.stamp(1min);
    return false;
}

} // namespace service
