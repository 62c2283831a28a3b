#include "AgentActs.h"
#include "AgentAnswers.h"
#include "ArtifactPages.h"
#include "Pictures.h"
#include "SampleAreas.h"
#include "Service.h"
#include "SmallTalk.h"

#include <random>

namespace service {

using namespace std::chrono_literals;

namespace {

class SampleChats {
public:
    explicit SampleChats(Service& service)
        : service(service)
        , start(service.world.now()) {}

    void build() {
        makeLaunchWeek();
        makeAtlas();
        makeMaya();
        makeInes();
        makeTomas();
        makeBookClub();
        makeLedger();
        makeOskar();
        makeHana();
    }

private:
    using Ago = std::chrono::seconds;

    void makeLaunchWeek() {
        begin(service.group("Launch week", {"maya", "tomas", "scout", "elis"}));
        say("maya", 76h, "New room for the launch. Everything about *Thursday* goes here 🚀");
        say("tomas", 76h - 90s, "Good idea. I’ll do the release notes.");
        say("elis", 76h - 160s,
            "And I’ll keep the list:\n\n- [x] Texts\n- [x] Prices\n- [ ] Sign-ups\n- [ ] Release notes");
        say("scout", 52h, "Good morning! Overnight run: **412 of 412** checks passed.");
        say("elis", 52h - 4min, "That’s how I like to start the day.");
        say("tomas", 28h, "Small delay with the samples, Inês is on it. Everything else is on time.");
        say("maya", 17h + 31min, "Sign-ups are live on staging. Can someone test them?");
        const auto found = say("scout", 1h + 54min,
                               "Ran 500 sign-ups. Six timed out, and this fixes it:\n\n"
                               "```yaml\ndatabase:\n  pool: 20     # was 5\n```");
        say("elis", 1h + 52min, "Good catch. Please put it on staging.", found);
        say("elis", 1h + 52min - 20s, "Then we are ready for Thursday.");
        const auto notes =
            keep("Release notes 2.4.pdf", "application/pdf",
                 asPdf("Release notes 2.4",
                       {"Sign-ups finish in half the time.", "Search finds names with and without accents.",
                        "Photos open where you left them."},
                       drawLandscape(7, {900, 450})));
        const auto file = post("tomas", 3min, "file", {part("file", notes)});
        for (const auto* name : {"elis", "maya", "scout"})
            service.world.messages.edit(file).reactions["🎉"].push_back(service.id(name));
        service.world.messages.edit(file).reactions["👀"].push_back(service.id("maya"));
        say("elis", 1min, "Reading them now, thanks!");
        everyoneReads();
        pin();
    }

    void makeAtlas() {
        begin(service.direct("elis", "atlas"));
        say("elis", 25h, "Can you find me a train to Hamburg on Friday? Before ten, if possible.");
        say("atlas", 25h - 20s, answerTo("train"));
        say("elis", 24h, "The 07:34 looks good. Maya comes along.");
        say("atlas", 24h - 15s, "Noted: two people, Friday, 07:34. I’ll ask before I pay.");
        ask("atlas", 23h,
            pageContent(service.world, service.person("atlas"), chat, "Hotels in Hamburg",
                        choicePage("Hotels in Hamburg", "One night, two rooms, near the station.",
                                   {{"Harbour House", "Quiet rooms over the water", "€140"},
                                    {"Station Inn", "Two minutes from the train", "€96"},
                                    {"The Lamp Factory", "Breakfast until noon", "€118"}})));
        everyoneReads();
        auto question = approval(service.person("atlas"), "Book two train seats?",
                                 "Friday 07:34 to Hamburg, window and aisle, quiet carriage.", "98.00");
        question["options"] = QJsonArray{QJsonObject{{"id", "decline"}, {"label", "Not now"}},
                                         QJsonObject{{"id", "approve"}, {"label", "Book them"}}};
        ask("atlas", 15min, question);
        pin();
    }

    /// A long friendship: enough to scroll through for a while.
    void makeMaya() {
        begin(service.direct("elis", "maya"));
        const auto talk = smallTalk(5000);
        std::mt19937 random(11);
        // From the end to the beginning: a few seconds between two lines, hours between two conversations.
        std::vector<Ago> times(talk.size());
        Ago ago = 3h;
        for (size_t index = talk.size(); index-- > 0;) {
            times[index] = ago;
            ago += Ago(talk[index].opens ? 1200 + random() % 80000 : 8 + random() % 100);
            // They sleep at night.
            if (const int hour = start.addSecs(-ago.count()).toLocalTime().time().hour(); hour < 8)
                ago += std::chrono::hours(hour + 2);
        }
        for (size_t index = 0; index < talk.size(); ++index) {
            if (index % 211 == 100)
                sendPhoto(talk[index].isFirst ? "elis" : "maya", times[index] + 4s, int(index));
            say(talk[index].isFirst ? "elis" : "maya", times[index], talk[index].text);
        }
        say("maya", 9min, "Sign-ups look good on my side, too.");
        say("elis", 8min, "Wonderful. Then we can sleep tonight 😌");
        say("maya", 4min, "One more idea for Thursday, give me a second…");
        everyoneReads();
    }

    void makeInes() {
        begin(service.direct("elis", "ines"));
        say("ines", 27h, "The printer called: the samples are delayed by a day.");
        say("elis", 27h - 3min, "Thanks for telling me! One day is fine.");
        everyoneReads();
        say("ines", 58min, "Good news from the printer!");
        say("ines", 57min, "They worked all night.");
        say("ines", 55min, "The courier is on the way.");
        say("ines", 49min, "Well. He was. Now he’s having breakfast.");
        say("ines", 47min, "I can see him from my window 😂");
        say("ines", 44min, "He waved.");
        say("ines", 41min, "OK, he’s at the door");
        say("ines", 40min, "Opening the box");
        sendPhoto("ines", 39min, 21);
        say("ines", 38min + 30s, "The green is *exactly* right.");
        say("ines", 38min, "And the paper feels great.");
        say("ines", 37min, "The samples are here!");
    }

    void makeTomas() {
        begin(service.direct("elis", "tomas"));
        say("tomas", 49h, "Do we say “sign up” or “create an account”?");
        say("elis", 49h - 2min, "“Sign up”. Shorter, and everybody knows it.");
        say("tomas", 2h,
            "I’ve changed the first page of the notes. Could you have a look before I send them round?");
        say("tomas", 1h + 48min, "No hurry, after lunch is fine.");
        everyoneReads();
    }

    void makeBookClub() {
        begin(service.group("Book club", {"nora", "hana", "paul", "elis"}));
        say("nora", 74h, "Next one: the lighthouse novel. Two weeks, ten chapters. Who brings cake?");
        say("paul", 73h, "I bring cake. I always bring cake.");
        say("hana", 71h, "This is why we keep you.");
        everyoneReads();
        say("hana", 4h, "I’m at chapter eight and I have *questions*.");
        say("nora", 3h + 20min, "Chapter nine, and then we talk. Not a word before!");
        service.world.chats.edit(chat).member(service.id("elis"))->muted = true;
    }

    void makeLedger() {
        begin(service.direct("elis", "ledger"));
        say("elis", 30h, "How does the month look?");
        say("ledger", 30h - 12s, answerTo("budget"));
        auto settled = approval(service.person("ledger"), "Pay the printer?",
                                "Invoice 2025-118, due on Friday.", "412.50");
        settled["status"] = "answered";
        settled["answer"] = QJsonObject{{"option_id", "approve"}, {"label", "Allow"}};
        ask("ledger", 29h, settled);
        ask("ledger", 23h,
            approval(service.person("ledger"), "File the receipts?", "Eleven photos from March."));
        say("ledger", 22h, "Three invoices filed today");
        everyoneReads();
    }

    void makeOskar() {
        begin(service.direct("elis", "oskar"));
        say("oskar", 26h,
            "We have moved! Where should I send the parcel, by the way? Are you still at the old studio?");
        say("elis", 23h, "Here is the new address");
        everyoneReads();
    }

    void makeHana() {
        begin(service.direct("elis", "hana"));
        say("elis", 80h, "How was the concert?");
        constexpr int seconds = 7;
        auto voice = part("voice", keep("voice.wav", "audio/wav", humming(seconds)));
        voice["duration"] = seconds;
        post("hana", 79h, "voice", {voice});
        everyoneReads();
    }

    // What follows is said in this chat.
    void begin(const QString& chat) { this->chat = chat; }

    QString post(const QString& author, Ago ago, const QString& type, const QJsonArray& parts,
                 const std::optional<QString>& parent = {}) {
        const auto& account = service.person(author);
        return service.chats
            .post(*service.world.chats.find(chat), {.author = account.id,
                                                    .content = {{"content_type", type}, {"parts", parts}},
                                                    .role = account.isAgent() ? "assistant" : "user",
                                                    .parent = parent,
                                                    .created = World::stamp(start.addSecs(-ago.count()))})
            .id;
    }
    void ask(const QString& agent, Ago ago, const QJsonObject& content) {
        service.agents.ask(*service.world.chats.find(chat),
                           {.author = service.id(agent),
                            .content = content,
                            .role = "assistant",
                            .created = World::stamp(start.addSecs(-ago.count()))});
    }
    QString say(const QString& author, Ago ago, const QString& text,
                const std::optional<QString>& parent = {}) {
        return post(author, ago, "text", {QJsonObject{{"type", "text"}, {"text", text}}}, parent);
    }
    void sendPhoto(const QString& author, Ago ago, int number) {
        const auto& photo = photos[number % photos.size()];
        auto sent = part("image", photo);
        sent["width"] = *photo.width;
        sent["height"] = *photo.height;
        post(author, ago, "text", {sent});
    }
    std::vector<Media> makePhotos() {
        std::vector<Media> made;
        for (int number = 1; number <= 6; ++number) {
            const auto picture = drawLandscape(number);
            auto& photo = made.emplace_back(keep("photo.jpg", "image/jpeg", asJpeg(picture)));
            photo.width = picture.width();
            photo.height = picture.height();
        }
        return made;
    }

    const Media& keep(const QString& name, const QString& type, const QByteArray& bytes) {
        return service.world.keep({.id = newId(), .name = name, .type = type}, bytes);
    }
    static QJsonObject part(const QString& type, const Media& media) {
        return {{"type", type},
                {"media_id", media.id},
                {"filename", media.name},
                {"mime_type", media.type},
                {"file_size", media.size}};
    }

    void everyoneReads() {
        const auto& messages = service.chats.history(chat);
        for (auto& member : service.world.chats.edit(chat).members)
            member.readThrough(qint64(messages.size()), messages.back()->created);
    }
    void pin() { service.world.chats.edit(chat).member(service.id("elis"))->pinned = true; }

    Service& service;
    const QDateTime start;
    const std::vector<Media> photos = makePhotos();
    QString chat;
};

} // namespace

void makeSampleChats(Service& service) {
    SampleChats(service).build();
}

} // namespace service
