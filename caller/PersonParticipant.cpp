#include "PersonParticipant.h"

#include "MediaDevices.h"

PersonParticipant::PersonParticipant(const QJsonObject& role)
    : CallParticipant(role) {
    static const QStringList answers{"Mm-hm. Go on.",
                                     "Really? Tell me more.",
                                     "That sounds good to me.",
                                     "I was thinking the same.",
                                     "Ha! I have to remember that.",
                                     "Let’s talk about it over lunch."};
    connect(&peer, &CallPeer::stateChanged, this,
            [this, greeting = role["greeting"].toString(), greeted = false](CallPeer::State state) mutable {
                if (state == CallPeer::State::connected && !std::exchange(greeted, true))
                    say(greeting);
            });
    connect(&talker, &SpokenDialogue::heard, this, [this] { say(answers[replies++ % answers.size()]); });
    if (role["shows"].toBool()) {
        face.emplace(role["picture"].toString(), [this] { return talker.loudness(); });
        scope.start(show());
    }
}

Task<> PersonParticipant::show() {
    MediaDevices::current().camera = face->source();
    try {
        co_await camera.start({});
        peer.setCamera(&camera);
    } catch (const CallCamera::Failed&) {
        // Continue the call without a camera.
    }
}

#include "moc_PersonParticipant.cpp"
