#include "SampleCalls.h"

#include "SampleWorld.h"

#include <QRegularExpression>

namespace service {

using namespace std::chrono_literals;

namespace {

constexpr auto repeat = 5s, timeout = 60s;

/// The voice of a person, as a variant of the voices of espeak-ng.
QString timbreOf(const Account& person) {
    static const std::map<QString, QString> timbres{{"maya", "f2"}, {"ines", "f4"}, {"hana", "f5"},
                                                    {"nora", "f1"}, {"elis", "m1"}, {"paul", "m4"}};
    const auto timbre = timbres.find(person.username);
    return timbre == timbres.end() ? "m2" : timbre->second;
}

QString greeting(const Account& person, bool hasCalled) {
    const auto name = person.name.section(' ', 0, 0);
    return hasCalled ? "Hi %1, it’s " + name + "! You asked me to call, so here I am."
                     : "Hi %1! How nice that you call. What’s new?";
}

} // namespace

SampleCalls::SampleCalls(Service& service)
    : QObject(&service.agents)
    , service(service) {
    service.calls.onSignal = [this](const Chat& chat, const QString& account, const CallSignal& signal) {
        follow(chat, account, signal);
    };
}

void SampleCalls::read(const Chat& chat, const Message& message) {
    static const QRegularExpression wish("\\bcall me\\b", QRegularExpression::CaseInsensitiveOption);
    const auto text = textOf(message);
    if (chat.isGroup() || message.role != "user" || !wish.match(text).hasMatch())
        return;
    for (const auto& member : chat.members)
        if (member.account != message.author && !service.world.accounts.find(member.account)->isAgent() &&
            isPlayed(service, member.account) && !isPlayed(service, message.author))
            QTimer::singleShot(
                hesitation, this,
                [this, chat = chat.id, person = member.account,
                 isVideo = text.contains("video", Qt::CaseInsensitive)] { call(chat, person, isVideo); });
}

void SampleCalls::follow(const Chat& chat, const QString& account, const CallSignal& signal) {
    const auto person = std::ranges::find_if(chat.members, [&](const Member& member) {
        return member.account != account && isPlayed(service, member.account);
    });
    if (person == chat.members.end() || isPlayed(service, account) || service.voices.program.isEmpty())
        return;
    const auto known = talks.find(chat.id);
    auto* const talk = known == talks.end() ? nullptr : &known->second;
    const bool isOurs = talk && !talk->hasEnded && signal.toDeviceId == talk->device;
    if (signal.signal == "join" && !signal.toDeviceId && (!talk || talk->other != signal.deviceId)) {
        ring(chat.id, signal, *service.world.accounts.find(person->account));
    } else if (signal.signal == "join" && talk && talk->hasJoined && (isOurs || !signal.toDeviceId) &&
               !talk->hasEnded) {
        talk->other = signal.deviceId;
        send(chat.id, "join");
    } else if (signal.signal == "offer" && isOurs && !talk->program) {
        answer(chat.id, *signal.sdp);
    } else if (signal.signal == "decline" && isOurs) {
        // The caller's other devices have to stop ringing, too.
        send(chat.id, "leave");
        end(*talk);
    } else if (signal.signal == "leave" && talk && talk->other == signal.deviceId) {
        end(*talk);
    }
}

void SampleCalls::ring(const QString& chat, const CallSignal& join, const Account& person) {
    talks[chat] = {.person = person.id,
                   .device = "sample-" + newId(),
                   .other = join.deviceId,
                   .isVideo = join.callType == "video"};
    // Oskar never answers his phone.
    if (person.username == "oskar")
        return;
    later(rings, chat, [this, chat, isBusy = person.username == "tomas"](Talk& talk) {
        talk.hasJoined = !isBusy;
        send(chat, isBusy ? "decline" : "join");
        if (isBusy)
            end(talk);
    });
}

void SampleCalls::call(const QString& chat, const QString& person, bool isVideo) {
    if (const auto talk = talks.find(chat); talk != talks.end() && !talk->second.hasEnded)
        return;
    talks[chat] = {.person = person,
                   .device = "sample-" + newId(),
                   .isVideo = isVideo,
                   .hasCalled = true,
                   .hasJoined = true};
    announce(chat, talks[chat].device, timeout / repeat);
}

void SampleCalls::announce(const QString& chat, const QString& device, int times) {
    send(chat, times > 0 ? "join" : "leave");
    if (times == 0)
        return end(talks[chat]);
    later(repeat, chat, [this, chat, device, times](const Talk& talk) {
        if (talk.other.isEmpty())
            announce(chat, device, times - 1);
    });
}

void SampleCalls::answer(const QString& chat, const QString& offer) {
    auto& talk = talks[chat];
    const auto& person = *service.world.accounts.find(talk.person);
    const auto& members = service.world.chats.find(chat)->members;
    const auto& other = members[members.front().account == talk.person ? 1 : 0];
    QJsonObject part{{"plays", "person"},
                     {"to", service.world.accounts.find(other.account)->name.section(' ', 0, 0)},
                     {"voice", timbreOf(person)},
                     {"greeting", greeting(person, talk.hasCalled)},
                     {"shows", talk.isVideo},
                     {"sdp", offer}};
    if (person.picture)
        part["picture"] = service.world.fileOf(*person.picture);
    talk.program = std::make_unique<CallProgram>(service.voices.program, part);
    talk.program->onAnswer = [this, chat](const QString& sdp) { send(chat, "answer", sdp); };
    talk.program->onEnded = [this, chat] {
        send(chat, "leave");
        end(talks[chat]);
    };
}

void SampleCalls::later(std::chrono::milliseconds span, const QString& chat, std::function<void(Talk&)> act) {
    QTimer::singleShot(span, this, [this, chat, device = talks[chat].device, act = std::move(act)] {
        if (auto& talk = talks[chat]; talk.device == device && !talk.hasEnded)
            act(talk);
    });
}

void SampleCalls::send(const QString& chat, const QString& signal, const QString& sdp) {
    const auto& talk = talks[chat];
    CallSignal sent{.conversationId = chat, .signal = signal, .deviceId = talk.device};
    if (!talk.other.isEmpty() && signal != "leave")
        sent.toDeviceId = talk.other;
    if (!sdp.isEmpty())
        sent.sdp = sdp;
    if (signal == "join")
        sent.callType = talk.isVideo ? "video" : "voice";
    try {
        service.calls.relaySignal(talk.person, sent);
    } catch (const Refusal&) {
        // One of the two has blocked the other in the meantime.
        end(talks[chat]);
    }
}

void SampleCalls::end(Talk& talk) {
    talk.hasEnded = true;
    talk.program.reset();
}

} // namespace service
