#include "Areas.h"
#include "Service.h"

#include <QUrlQuery>

namespace service {

namespace {

constexpr auto frame = R"(<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>%1</title>
<style>
  :root { color-scheme: light dark; --ink: #17191e; --quiet: #535964; --page: #f3f4f7; --card: #fff; --line: #17191e1a; --accent: #1175dc }
  @media (prefers-color-scheme: dark) { :root { --ink: #f2f3f5; --quiet: #b1b6c0; --page: #17181c; --card: #26272c; --line: #f2f3f51c } }
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: var(--page); color: var(--ink); font: 15px/1.45 Inter, system-ui, sans-serif }
  main { box-sizing: border-box; width: min(400px, 100vw); margin: 24px 0; padding: 28px; background: var(--card); border-radius: 16px; box-shadow: 0 2px 5px #0000000d }
  h1 { margin: 0 0 6px; font-size: 21px; letter-spacing: -.02em }
  p { margin: 0 0 18px; color: var(--quiet) }
  button { display: flex; width: calc(100%% + 16px); margin: 0 -8px; align-items: center; gap: 12px; padding: 8px; border: 0; border-radius: 10px; background: none; color: inherit; font: inherit; text-align: left; cursor: pointer }
  button:hover { background: var(--line) }
  button:focus-visible { outline: 2px solid var(--accent) }
  button small { display: block; color: var(--quiet) }
  button.quiet { justify-content: center; margin-top: 8px; color: var(--accent) }
  .picture { flex: none; width: 40px; height: 40px; border-radius: 50%%; display: grid; place-items: center; background: #5856d6; color: #fff; font-weight: 600 }
  img.picture { background: none }
</style>
<main>
<h1>%1</h1>
%2
</main>
)";

QByteArray page(const QString& title, const QString& content) {
    return QString::fromUtf8(frame).arg(title, content).replace("%%", "%").toUtf8();
}

void show(const Reply& reply, const QString& title, const QString& content, int status = 200) {
    reply.send({.status = status,
                .headers = {{"Content-Type", "text/html; charset=utf-8"}, {"Cache-Control", "no-store"}},
                .body = page(title, content)});
}

QString hidden(const QString& name, const QString& value) {
    return QStringLiteral("<input type=\"hidden\" name=\"%1\" value=\"%2\">\n")
        .arg(name, value.toHtmlEscaped());
}

QString initials(const QString& name) {
    QString letters;
    for (const auto& word :
         name.split(' ', Qt::SkipEmptyParts).first(std::min<qsizetype>(2, name.count(' ') + 1)))
        letters += word.front().toUpper();
    return letters;
}

/// One button for each person, which sends that person's id as "account".
QString chooser(const Service& service) {
    QString buttons;
    for (const auto* person : service.world.people()) {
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

std::map<QString, QString> formOf(const Request& request) {
    const QUrlQuery query(QString::fromUtf8(request.body).replace('+', "%20"));
    std::map<QString, QString> form;
    for (const auto& [name, value] : query.queryItems(QUrl::FullyDecoded))
        form[name] = value;
    return form;
}

/// Where the tokens may go: back to a program on the person's own computer, and nowhere else.
bool isLoopback(const QUrl& url) {
    return url.isValid() && url.scheme() == "http" && url.port() > 0 && url.userInfo().isEmpty() &&
           (url.host() == "127.0.0.1" || url.host() == "::1" || url.host() == "localhost");
}

void showLogin(const Service& service, const Request& request, const Reply& reply) {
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
    const auto* person = service.world.accounts.find(form["account"]);
    if (!isLoopback(target) || !person || person->isAgent())
        return show(reply, "Invalid sign-in link", "<p>Start again in Vyn OS.</p>", 400);
    const auto tokens = service.sessions.begin(person->id);
    QUrlQuery query(target);
    query.addQueryItem("state", QUrl::toPercentEncoding(form["state"]));
    query.addQueryItem("token", tokens.accessToken);
    if (tokens.refreshToken)
        query.addQueryItem("refresh_token", *tokens.refreshToken);
    target.setQuery(query);
    reply.send({.status = 303, .headers = {{"Location", target.toEncoded()}}});
}

/// Plays the phone that scans the code and is asked whether to sign the other device in.
void showDevice(const Service& service, const Reply& reply) {
    const DeviceLogin* newest = nullptr;
    for (const auto& [id, login] : service.world.logins)
        if (login.status == "pending" && login.expires > service.world.stamp() &&
            (!newest || login.expires > newest->expires))
            newest = &login;
    if (!newest)
        return show(reply, "No sign-in is waiting",
                    "<p>Show the QR code in Vyn OS, then reload this page.</p>");
    show(reply, "Sign in on another device?",
         "<p>Vyn OS shows a QR code. Approve it as:</p>\n<form method=\"post\">\n" +
             hidden("session", newest->id) + chooser(service) +
             "<button class=\"quiet\" name=\"account\" value=\"\">Decline</button>\n</form>");
}

void answerDevice(Service& service, const Request& request, const Reply& reply) {
    auto form = formOf(request);
    const auto* login = service.world.logins.find(form["session"]);
    if (!login || login->status != "pending" || login->expires <= service.world.stamp())
        return show(reply, "This code has expired", "<p>Get a new one in Vyn OS.</p>", 400);
    const auto* person = service.world.accounts.find(form["account"]);
    auto& answered = service.world.logins.edit(login->id);
    answered.status = person ? "authorized" : "denied";
    if (person)
        answered.account = person->id;
    show(reply, person ? "Signed in" : "Declined", "<p>Return to Vyn OS.</p>");
}

} // namespace

void serveSignInPages(Service& service) {
    auto& server = service.server;
    server.route("GET", "/login",
                 [&](const auto& request, auto reply) { showLogin(service, request, reply); });
    server.route("POST", "/login", [&](const auto& request, auto reply) { logIn(service, request, reply); });
    server.route("GET", "/device", [&](const auto&, auto reply) { showDevice(service, reply); });
    server.route("POST", "/device",
                 [&](const auto& request, auto reply) { answerDevice(service, request, reply); });
    server.route("GET", "/terms", [](const auto&, auto reply) {
        show(reply, "Terms of service",
             "<p>This is a local service for trying Vyn OS out. Use it as you like.</p>");
    });
    server.route("GET", "/privacy", [](const auto&, auto reply) {
        show(reply, "Privacy policy", "<p>Everything you write stays on this computer.</p>");
    });
}

} // namespace service
