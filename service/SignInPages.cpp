#include "Areas.h"
#include "Codes.h"
#include "SameUserConnection.h"
#include "Service.h"
#include "WebPages.h"

#include <QUrlQuery>

namespace service {

using namespace std::chrono_literals;

namespace {

QString initials(const QString& name) {
    QString letters;
    for (const auto& word :
         name.split(' ', Qt::SkipEmptyParts).first(std::min<qsizetype>(2, name.count(' ') + 1)))
        letters += word.front().toUpper();
    return letters;
}

/// A button for each person who can sign in by email. It submits the person's id as "account".
QString chooser(const Service& service) {
    QString buttons;
    for (const auto* person : service.world.people()) {
        if (person->email.isEmpty())
            continue;
        const auto picture =
            person->picture
                ? QStringLiteral("<img class=\"picture\" alt=\"\" src=\"/media/%1\">").arg(*person->picture)
                : QStringLiteral("<span class=\"picture\">%1</span>").arg(initials(person->name));
        buttons += QStringLiteral(
                       "<button name=\"account\" value=\"%1\">%2<span>%3<small>%4</small></span></button>\n")
                       .arg(person->id, picture, person->name.toHtmlEscaped(), person->email.toHtmlEscaped());
    }
    return buttons;
}

/// Returns the chosen person if the form contains the code that was sent to them. Otherwise, returns null and
/// shows a page that asks for the code. It is necessary because others can reach the service, too, such as
/// the pages of agents.
const Account* provenPerson(Service& service, std::map<QString, QString>& form, const Reply& reply) {
    const auto* person = service.world.accounts.find(form["account"]);
    if (!person || person->email.isEmpty()) {
        show(reply, "Invalid sign-in link", "<p>Start again in Vyn OS.</p>", 400);
        return nullptr;
    }
    QString problem;
    try {
        if (!form.contains("code"))
            sendCode(service, person->email, person->email);
        else if (useCode(service.world, person->email, form["code"]))
            return person;
        else
            problem = "This code is wrong or no longer valid.";
    } catch (const Refusal& refusal) {
        problem = refusal.detail;
    }
    QString values;
    for (const auto* const name : {"redirect_uri", "state", "session", "account"})
        if (form.contains(name))
            values += hidden(name, form[name]);
    constexpr auto question = R"(<p>It appears in the terminal of the service.</p>
<form method="post">
%1<input name="code" inputmode="numeric" autocomplete="one-time-code" required autofocus aria-label="Six-digit code">
<p role="alert">%2</p>
<button class="quiet">Continue</button>
</form>)";
    show(reply, "Code for " + person->email.toHtmlEscaped(), QString(question).arg(values, problem),
         problem.isEmpty() ? 200 : 401);
    return nullptr;
}

/// Whether tokens may be sent to this address: only to a program on the person's own computer.
bool isLoopback(const QUrl& url) {
    return url.isValid() && url.scheme() == "http" && url.port() > 0 && url.userInfo().isEmpty() &&
           (url.host() == "127.0.0.1" || url.host() == "::1" || url.host() == "localhost");
}

void showLogin(const Service& service, const Request& request, const Reply& reply) {
    if (request.parameter("redirect") == "/app/settings/data-controls")
        return show(
            reply, "Your data",
            "<p>Everything lies on this computer, in the folder that the service was started with.</p>");
    const auto target = request.parameter("redirect_uri");
    if (!isLoopback(target) || request.parameter("state").isEmpty())
        return show(reply, "Invalid sign-in link", "<p>Start again in Vyn OS.</p>", 400);
    show(reply, "Sign in to Vyn",
         "<p>Choose who you are.</p>\n<form method=\"post\">\n" + hidden("redirect_uri", target) +
             hidden("state", request.parameter("state")) + chooser(service) + "</form>");
}

void logIn(Service& service, const Request& request, const Reply& reply) {
    auto form = formOf(request);
    QUrl target(form["redirect_uri"]);
    if (!isLoopback(target))
        return show(reply, "Invalid sign-in link", "<p>Start again in Vyn OS.</p>", 400);
    const auto* const person = provenPerson(service, form, reply);
    if (!person)
        return;
    const auto tokens = service.sessions.begin(person->id);
    QUrlQuery query(target);
    query.addQueryItem("state", QUrl::toPercentEncoding(form["state"]));
    query.addQueryItem("token", tokens.accessToken);
    if (tokens.refreshToken)
        query.addQueryItem("refresh_token", *tokens.refreshToken);
    target.setQuery(query);
    reply.send({.status = 303, .headers = {{"Location", target.toEncoded()}}});
}

/// Simulates a phone that has scanned the QR code, and asks whether to sign in the other device.
void showDevice(const Service& service, const Request&, const Reply& reply) {
    // Programs ask for the status every two seconds while they show a code.
    const auto lately = service.world.stamp(-15s);
    std::vector<const DeviceLogin*> waiting;
    for (const auto& [id, login] : service.world.logins)
        if (login.status == "pending" && login.expires > service.world.stamp() && login.asked > lately)
            waiting.push_back(&login);
    if (waiting.empty())
        return show(reply, "No sign-in is waiting",
                    "<p>Show the QR code in Vyn OS, then reload this page.</p>");
    // Unlike a phone, this page doesn't know which code is meant, and one of them may belong to somebody
    // else.
    if (waiting.size() > 1)
        return show(reply, "Several sign-ins are waiting",
                    "<p>Leave one QR code open in Vyn OS, then reload this page after 15 seconds.</p>");
    show(reply, "Sign in on another device?",
         "<p>Vyn OS shows a QR code. Approve it as:</p>\n<form method=\"post\">\n" +
             hidden("session", waiting.front()->id) + chooser(service) +
             "<button class=\"quiet\" name=\"account\" value=\"\">Decline</button>\n</form>");
}

void answerDevice(Service& service, const Request& request, const Reply& reply) {
    auto form = formOf(request);
    const auto* login = service.world.logins.find(form["session"]);
    if (!login || login->status != "pending" || login->expires <= service.world.stamp())
        return show(reply, "This code has expired", "<p>Get a new one in Vyn OS.</p>", 400);
    const bool approved = !form["account"].isEmpty();
    const auto* const person = approved ? provenPerson(service, form, reply) : nullptr;
    if (approved && !person)
        return;
    auto& answered = service.world.logins.edit(login->id);
    answered.status = person ? "authorized" : "denied";
    if (person)
        answered.account = person->id;
    show(reply, person ? "Signed in" : "Declined", "<p>Return to Vyn OS.</p>");
}

} // namespace

void serveSignInPages(Service& service) {
    auto& server = service.server;
    // These pages list all people, so only the user who has started the service may see them.
    const auto route = [&](const char* method, const char* path, auto answer) {
        server.route(method, path, [&service, answer](const Request& request, const Reply& reply) {
            if (isConnectionFromSameUser(request.client, request.clientPort, request.servicePort))
                answer(service, request, reply);
            else
                show(reply, "This is not yours",
                     "<p>Another user of this computer has started the service.</p>", 403);
        });
    };
    route("GET", "/login", showLogin);
    route("POST", "/login", logIn);
    route("GET", "/device", showDevice);
    route("POST", "/device", answerDevice);
    server.route("GET", "/terms", [](const auto&, auto reply) {
        show(reply, "Terms of service",
             "<p>This is a local service for trying Vyn OS out. Use it as you like.</p>");
    });
    server.route("GET", "/privacy", [](const auto&, auto reply) {
        show(reply, "Privacy policy", "<p>Everything you write stays on this computer.</p>");
    });
}

} // namespace service
