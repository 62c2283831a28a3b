#include "ArtifactPages.h"

namespace service {

namespace {

constexpr auto frame = R"(<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; script-src 'unsafe-inline'; style-src 'unsafe-inline'">
<title>{title}</title>
<style>
  :root { color-scheme: light dark; --ink: #17191e; --quiet: #5b6170; --page: #fff; --card: #f3f4f7; --accent: #0f7f7e }
  @media (prefers-color-scheme: dark) { :root { --ink: #f2f3f5; --quiet: #b1b6c0; --page: #1b1c20; --card: #2a2b31; --accent: #3fc1bd } }
  body { margin: 0; padding: 24px; background: var(--page); color: var(--ink); font: 15px/1.45 Inter, system-ui, sans-serif }
  h1 { margin: 0 0 4px; font-size: 22px; letter-spacing: -.02em }
  p { margin: 0 0 18px; color: var(--quiet) }
  label { display: flex; align-items: center; gap: 12px; margin: 0 0 8px; padding: 14px; border-radius: 12px; background: var(--card); cursor: pointer }
  label:has(:checked) { outline: 2px solid var(--accent) }
  label span { flex: 1 }
  small { display: block; color: var(--quiet) }
  input { accent-color: var(--accent) }
  button { margin-top: 10px; padding: 10px 18px; border: 0; border-radius: 10px; background: var(--accent); color: var(--page); font: inherit; font-weight: 600; cursor: pointer }
  button:disabled { opacity: .4; cursor: default }
  output { margin-left: 12px; color: var(--quiet) }
</style>
<h1>{title}</h1>
<p>{introduction}</p>
{content})";

constexpr auto form = R"(<form>
{choices}<button disabled>Choose</button><output></output>
</form>
<script>
  const form = document.querySelector("form"), button = form.querySelector("button"), output = form.querySelector("output");
  form.addEventListener("change", () => { button.disabled = false; });
  form.addEventListener("submit", event => {
    event.preventDefault();
    const choice = new FormData(form).get("choice");
    output.textContent = "Waiting for you to confirm…";
    window.webkit.messageHandlers.artifact.postMessage({
      channel: "vyn-artifact-v1", kind: "action", id: crypto.randomUUID?.() ?? String(Math.random()),
      action: "Choose " + choice, data: { choice } });
  });
  window.__vynArtifactReceipt = packet => {
    output.textContent = packet.error ?? "Saved";
  };
</script>
)";

/// Insert the content last, because it may itself contain texts such as "{title}".
QString page(const QString& title, const QString& text, const QString& content) {
    return QString::fromUtf8(frame)
        .replace("{title}", title.toHtmlEscaped())
        .replace("{introduction}", text.toHtmlEscaped())
        .replace("{content}", content);
}

} // namespace

QString choicePage(const QString& title, const QString& introduction,
                   const std::vector<PageChoice>& choices) {
    QString rows;
    for (const auto& choice : choices) {
        const auto name = choice.title.toHtmlEscaped();
        rows += QStringLiteral("<label><input type=\"radio\" name=\"choice\" value=\"") + name + "\"><span>" +
                name + "<small>" + choice.detail.toHtmlEscaped() + "</small></span><b>" +
                choice.price.toHtmlEscaped() + "</b></label>\n";
    }
    return page(title, introduction, QString::fromUtf8(form).replace("{choices}", rows));
}

QString donePage(const QString& title, const QString& text) {
    return page(title, text, {});
}

} // namespace service
