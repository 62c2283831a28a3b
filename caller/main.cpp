#include "AgentParticipant.h"
#include "PersonParticipant.h"
#include "Sound.h"

#include <QCommandLineParser>
#include <QGuiApplication>
#include <QJsonDocument>
#include <csignal>
#include <iostream>

namespace {

void write(const QByteArray& bytes) {
    std::cout.write(bytes.constData(), bytes.size()).flush();
}

Task<> speak(QString text, QString timbre, QString language) {
    write(sound::asWav(co_await sound::speak(text, timbre, language)));
    QCoreApplication::quit();
}

Task<> answer(CallParticipant& part, QString offer) {
    try {
        const auto sdp = co_await part.answer(offer);
        write(QJsonDocument(QJsonObject{{"sdp", sdp}}).toJson(QJsonDocument::Compact) + '\n');
    } catch (const Failure& failure) {
        std::cerr << failure.what() << '\n';
        QCoreApplication::exit(1);
    }
}

/// Takes part in a call. The service writes the role to stdin, as one line of JSON, and closes stdin when the
/// call is over.
int play() {
    std::string line;
    std::getline(std::cin, line);
    const auto role = QJsonDocument::fromJson(QByteArray::fromStdString(line)).object();
    std::unique_ptr<CallParticipant> part;
    if (role["plays"] == "agent")
        part = std::make_unique<AgentParticipant>(role);
    else
        part = std::make_unique<PersonParticipant>(role);
    QObject::connect(part.get(), &CallParticipant::left, [] { QCoreApplication::quit(); });
    QSocketNotifier end(0, QSocketNotifier::Read);
    QObject::connect(&end, &QSocketNotifier::activated, [&] {
        end.setEnabled(false);
        part->leave();
    });
    TaskScope scope;
    scope.start(answer(*part, role["sdp"].toString()));
    return QCoreApplication::exec();
}

} // namespace

int main(int count, char** arguments) {
    // The program draws pictures, but has no window.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication application(count, arguments);
    QCoreApplication::setApplicationName("vyn-caller");
    // Writing to a closed pipe has to fail, and not end the program.
    std::signal(SIGPIPE, SIG_IGN);

    QCommandLineParser options;
    options.setApplicationDescription(
        "Speaks for agents and people of the local service in calls. The service starts it.");
    options.addHelpOption();
    const QCommandLineOption text("say", "Writes this as a WAV file instead.", "text");
    const QCommandLineOption voice("voice", "A variant of the voices of espeak-ng.", "name", "f3");
    const QCommandLineOption language("language", "\"en\" or \"zh\".", "code", "en");
    options.addOptions({text, voice, language});
    options.process(application);
    // Skip the destructors of global objects, because threads of the call may still use these.
    if (!options.isSet(text))
        std::quick_exit(play());
    TaskScope scope;
    scope.start(speak(options.value(text), options.value(voice), options.value(language)));
    return QCoreApplication::exec();
}
