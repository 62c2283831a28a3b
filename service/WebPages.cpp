#include "WebPages.h"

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
  a { color: var(--accent) }
  code { user-select: all; overflow-wrap: anywhere }
  button { display: flex; width: calc(100%% + 16px); margin: 0 -8px; align-items: center; gap: 12px; padding: 8px; border: 0; border-radius: 10px; background: none; color: inherit; font: inherit; text-align: left; cursor: pointer }
  button:hover { background: var(--line) }
  button:focus-visible { outline: 2px solid var(--accent) }
  button small { display: block; color: var(--quiet) }
  input { box-sizing: border-box; width: 100%%; margin-bottom: 12px; padding: 9px 11px; border: 1px solid var(--line); border-radius: 10px; background: none; color: inherit; font: inherit }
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

} // namespace

void show(const Reply& reply, const QString& title, const QString& content, int status) {
    reply.send({.status = status,
                .headers = {{"Content-Type", "text/html; charset=utf-8"}, {"Cache-Control", "no-store"}},
                .body = page(title, content)});
}

QString hidden(const QString& name, const QString& value) {
    return QStringLiteral("<input type=\"hidden\" name=\"%1\" value=\"%2\">\n")
        .arg(name, value.toHtmlEscaped());
}

std::map<QString, QString> formOf(const Request& request) {
    const QUrlQuery query(QString::fromUtf8(request.body).replace('+', "%20"));
    std::map<QString, QString> form;
    for (const auto& [name, value] : query.queryItems(QUrl::FullyDecoded))
        form[name] = value;
    return form;
}

} // namespace service
