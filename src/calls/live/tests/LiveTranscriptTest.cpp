#include "LiveTranscript.h"
#include "LiveRecords.h"

#include <QJsonArray>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using Kind = LiveTranscript::Failure::Kind;

namespace {

class LiveTranscriptTest : public testing::Test {
protected:
    static LiveServerEvent speech(const QString& speaker, const QString& text, double start, double end,
                                  const QString& id = {}) {
        return {.type = "session." + speaker + "_transcript.delta",
                .eventId = id.isEmpty() ? text : id,
                .delta = text,
                .startMs = start,
                .endMs = end};
    }
    static LiveServerEvent work(const QString& id, double offset) {
        return {.type = "session.delegation.created",
                .offsetMs = offset,
                .delegation = LiveServerEvent::Delegation{id, "client"}};
    }
    bool user(const QString& text, double start, double end) {
        return transcript.append(speech("input", text, start, end));
    }
    bool agent(const QString& text, double start, double end) {
        return transcript.append(speech("output", text, start, end));
    }
    LiveTranscript::Request next() {
        const auto request = transcript.prepareNext("agent", "live");
        EXPECT_TRUE(request);
        return request.value_or(LiveTranscript::Request());
    }
    bool isDone() { return !transcript.prepareNext("agent", "live"); }

    template <class Act>
    static std::optional<Kind> failure(Act act) {
        try {
            act();
            return std::nullopt;
        } catch (const LiveTranscript::Failure& failure) {
            return failure.kind;
        }
    }
    QStringList turns() const {
        QStringList turns;
        for (const auto& turn : transcript.historyTurns())
            turns += QStringLiteral("%1 %2-%3 %4")
                         .arg(textOf(turn.speaker))
                         .arg(turn.startMs)
                         .arg(turn.endMs)
                         .arg(turn.text);
        return turns;
    }

    LiveTranscript transcript;
};

} // namespace

TEST_F(LiveTranscriptTest, RejectsInvalidEvents) {
    const std::pair<LiveServerEvent, std::optional<Kind>> cases[] = {
        {speech("input", "Hello", 0, 800), std::nullopt},
        {speech("input", "Hello", 0, 800), std::nullopt},
        {speech("input", "Bye", 0, 800, "Hello"), Kind::conflictingEvent},
        {speech("input", "back", 1200, 1000), Kind::invalidFragment},
        {speech("input", "early", -1, 1000), Kind::invalidFragment},
        {speech("input", "late", 0, 1e19), Kind::invalidFragment},
        {{.type = "session.input_transcript.delta", .eventId = "a", .delta = "a", .startMs = 1},
         Kind::invalidFragment},
        {{.type = "session.other"}, std::nullopt},
    };
    for (const auto& [event, expected] : cases)
        EXPECT_EQ(failure([&] { transcript.append(event); }), expected)
            << qPrintable(event.eventId.value_or(event.type));
    EXPECT_FALSE(transcript.append(speech("input", "", 0, 1, "silence")));
    EXPECT_THAT(turns(), ElementsAre("user 0-800 Hello"));

    transcript.addDelegation(work("one", 500));
    transcript.addDelegation(work("one", 500));
    EXPECT_EQ(failure([&] { transcript.addDelegation(work("one", 600)); }), Kind::conflictingEvent);
    EXPECT_EQ(failure([&] { transcript.addDelegation(work("two", -1)); }), Kind::invalidDelegation);
}

TEST_F(LiveTranscriptTest, SendsARequestAgainIfThePersonAddsSomething) {
    user(" Book a train", 0, 800);
    agent("Sure.", 850, 890);
    user(" to Porto ", 900, 1300);
    user("Later.", 1600, 1700);
    transcript.addDelegation(work("one", 1500));

    const auto first = next();
    EXPECT_EQ(first.text, "Book a train to Porto");
    EXPECT_EQ(first.context, "user:  Book a train\nassistant: Sure.\nuser:  to Porto ");
    EXPECT_EQ(first.revision, 1);
    EXPECT_TRUE(first.requestId.startsWith("voice-thread:live:agent:live:"));
    // The first request is still pending.
    EXPECT_TRUE(isDone());
    auto other = first;
    other.text += '!';
    EXPECT_EQ(failure([&] { transcript.commit(other, "message"); }), Kind::unknownRequest);
    EXPECT_EQ(failure([&] { transcript.commit(first, ""); }), Kind::unknownRequest);
    transcript.commit(first, "message");
    EXPECT_EQ(failure([&] { transcript.commit(first, "message"); }), Kind::unknownRequest);
    EXPECT_TRUE(isDone());

    user("on Friday", 1400, 1550);
    const auto second = next();
    EXPECT_EQ(second.text, "Book a train to Porto on Friday");
    EXPECT_EQ(second.revision, 2);
    EXPECT_EQ(second.parentSourceId, "message");
    const auto body = parseJson(*second.submission("room", "agent").body);
    EXPECT_EQ(body["parent_id"], QJsonValue("message"));
    EXPECT_EQ(body["metadata"]["voice_context"],
              (QJsonValue(QJsonObject{{"previous_source_message_id", "message"}})));
}

TEST_F(LiveTranscriptTest, ADelegationWithoutSpeechContinuesTheTaskBefore) {
    transcript.addDelegation(work("three", 3000));
    transcript.addDelegation(work("two", 2000));
    EXPECT_TRUE(isDone());
    user("Find a hotel", 0, 900);
    transcript.addDelegation(work("one", 1000));
    const auto first = next();
    EXPECT_EQ(first.delegationId, "one");
    EXPECT_TRUE(isDone());
    transcript.commit(first, "message");

    const auto second = next();
    EXPECT_EQ(second.delegationId, "two");
    EXPECT_EQ(second.followUpTo, "message");
    EXPECT_THAT(second.fragmentIds, IsEmpty());
    const auto body = parseJson(*second.submission("room", "agent").body);
    EXPECT_EQ(body["parent_id"], QJsonValue("message"));
    EXPECT_EQ(body["metadata"]["voice_context"]["origin"], QJsonValue("voice"));
    // The third request follows up on the same message, although the second one is still pending.
    EXPECT_EQ(next().followUpTo, "message");
    transcript.commit(second, "follow-up");
    EXPECT_TRUE(isDone());
}

TEST_F(LiveTranscriptTest, AFailedRequestIsRepeatedOnlyWithAnAddition) {
    user("Find a hotel", 0, 900);
    transcript.addDelegation(work("one", 1000));
    transcript.addDelegation(work("two", 2000));
    const auto first = next();
    transcript.fail(first);
    EXPECT_TRUE(isDone());
    user(" in Porto", 910, 950);
    const auto second = next();
    EXPECT_EQ(second.text, "Find a hotel in Porto");
    EXPECT_EQ(second.parentSourceId, std::nullopt);
    transcript.commit(second, "message");
    // A result that arrives late doesn't matter.
    transcript.fail(first);

    const auto followUp = next();
    EXPECT_EQ(followUp.followUpTo, "message");
    transcript.fail(followUp);
    EXPECT_TRUE(isDone());
    user("for two", 1500, 1600);
    EXPECT_EQ(next().text, "for two");
}

TEST_F(LiveTranscriptTest, TurnsEndWithAPause) {
    agent("Two fit. ", 0, 1000);
    user("Hm", 500, 700);
    agent("Shall I book?", 2400, 3000);
    agent("Hello?", 4600, 5000);
    user("Yes", 2100, 2300);
    EXPECT_THAT(turns(), ElementsAre("assistant 0-3000 Two fit. Shall I book?", "user 500-2300 HmYes",
                                     "assistant 4600-5000 Hello?"));
}
