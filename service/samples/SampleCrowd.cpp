#include "AgentActs.h"
#include "KeptFiles.h"
#include "Pictures.h"
#include "SampleAreas.h"
#include "SampleTalk.h"

namespace service {

using namespace std::chrono_literals;

namespace {

/// Thousands of people, and a group that is larger than most, to find problems with large lists.
class SampleCrowd {
public:
    explicit SampleCrowd(Service& service)
        : service(service)
        , files(service.world) {}

    void build() {
        makePeople();
        makeFestival();
    }

private:
    /// Adds all combinations of these names. One person with each first name is a contact of Elis. Without an
    /// email address, they don't appear on the sign-in page.
    void makePeople() {
        const auto elis = service.id("elis");
        const auto firsts =
            QStringLiteral("Ada Aiko Alba Alma Amir Anton Arno Asha Aya Bea Björn Carla Cem "
                           "Chidi Clara Colin Dana Dario Dora Edith Elias Elsa Emre Erin Esra "
                           "Farah Fatou Finn Flora Freya Gael Gina Grace Greta Hamid Henrik "
                           "Hilda Hugo Ida Igor Imani Irma Ivo Jana Jonas Juna Kaito Karim "
                           "Kira Klara Lars Leila Lena Levi Luca Mara Mehdi Mila Mina Musa "
                           "Nadia Nils Noor Nuno Olga Orla Otto Pablo Petra Pia Priya Rafael "
                           "Rana Rosa Ruben Samir Selma Sina Sven Tara Theo Tilda Tomoko Uma "
                           "Uri Valentin Vera Vivian Walid Wanda Wen Xenia Yara Yusuf Zahra "
                           "Zoltan Zora Anouk Bruno Celia")
                .split(' ');
        const auto lasts =
            QStringLiteral("Almeida Andersen Bauer Bianchi Chen Costa Dubois Farouk Garcia Ivanova "
                           "Jansen Kowalski Lopez Nakamura Okafor Petrov Rossi Silva Virtanen Yilmaz")
                .split(' ');
        // Each combination occurs once, in mixed order.
        for (qsizetype round = 0; round < lasts.size(); ++round) {
            for (qsizetype place = 0; place < firsts.size(); ++place) {
                const auto& last = lasts[(place + round) % lasts.size()];
                const auto& person =
                    service.world.accounts.add({.id = newId(),
                                                .name = firsts[place] + ' ' + last,
                                                .username = foldedForSearch(firsts[place] + '.' + last)});
                crowd.push_back(&person);
                if (round == 0)
                    service.contacts.connect(elis, person.id);
            }
        }
    }

    void makeFestival() {
        std::vector<QString> members;
        for (const auto* name : {"nora", "maya", "scout", "elis", "hana", "paul", "oskar"})
            members.push_back(service.id(name));
        for (size_t index = 0; members.size() < 300; ++index)
            members.push_back(crowd[index]->id);
        SampleTalk talk(service, files, service.chats.group("Harbour festival", members).id);

        const auto welcome =
            talk.say("nora", 31h, "There are three hundred of us now. Welcome aboard, everybody!");
        for (size_t index = 0; index < 120; ++index)
            react(welcome, "👍", index);
        sendAlbum(talk);
        const auto vote = talk.say("hana", 8h, "Which emoji goes on the poster? One vote each, please.");
        const auto emoji = QStringLiteral("⛵ ⚓ 🌊 🐟 🐙 🦀 🦞 🐚 🐬 🐳 🦭 🦑 🐠 🦆 🚢 🛶 🛟 🏖️ 🌅 🌞 "
                                          "🌈 🎈 🎉 🎊 🎵 🎷 🎺 🥁 🎻 🪗 🎨 🎭 🎪 🍋 🍉 🍦 🍤 🥨 ☕ 💙")
                               .split(' ');
        for (qsizetype index = 0; index < emoji.size(); ++index)
            react(vote, emoji[index], size_t(index));
        talk.say("nora", 7h, "Stalls go up on Saturday at eight, with your help!");
        askForTent(talk);
        talk.everyoneReads();
    }

    void sendAlbum(SampleTalk& talk) {
        QJsonArray parts{QJsonObject{{"type", "text"}, {"text", "Last year, in sixty pictures"}}};
        for (int number = 1; number <= 60; ++number) {
            const auto name = QStringLiteral("Festival %1.jpg").arg(number);
            const QSize size = number % 4 == 0 ? QSize(240, 320) : QSize(320, 240);
            parts.append(mediaPart(
                "image", keepAttachment(service.world, {.id = newId(), .name = name, .type = "image/jpeg"},
                                        asJpeg(drawLandscape(100 + number, size)))));
        }
        talk.post("oskar", 29h, {{"content_type", "text"}, {"parts", parts}});
    }

    void askForTent(SampleTalk& talk) {
        auto question = wantsToKnow(service.person("scout"), "Maya, are you bringing the tent?",
                                    {{"yes", "Yes"}, {"no", "No"}});
        question["parts"] =
            textContent("Everything on the list has a name next to it, except one thing.")["parts"];
        talk.ask("scout", 6h + 40min, question);
    }

    void react(const QString& message, const QString& emoji, size_t person) {
        service.world.messages.edit(message).reactions[emoji].push_back(crowd[person]->id);
    }

    Service& service;
    SampleFiles files;
    std::vector<const Account*> crowd;
};

} // namespace

void makeSampleCrowd(Service& service) {
    SampleCrowd(service).build();
}

} // namespace service
