#include "AgentAnswers.h"

#include <QRegularExpression>

namespace service {

namespace {

struct Answer {
    /// A pattern for the beginnings of words in the questions that this answers.
    const char* words;
    const char* text;
};

constexpr Answer answers[]{
    {"code|script|function|python|javascript|bug|error|crash|program",
     R"(Here is a small function that does it:

```python
def slowest(requests, count=3):
    """The requests that took longest, slowest first."""
    return sorted(requests, key=lambda r: r.seconds, reverse=True)[:count]
```

It leaves the list itself alone. Shall I add it to the project and write a test for it?)"},
    {"train|ticket|flight|travel|trip|hotel|holiday",
     R"(I found three good connections:

| Leaves | Arrives | Changes | Price |
|:--|:--|:-:|--:|
| 07:34 | 11:02 | 0 | €49 |
| 09:34 | 13:10 | 1 | €35 |
| 12:34 | 16:02 | 0 | €42 |

The **07:34** has quiet seats left by the window. Tell me which one you like, and I’ll book it.)"},
    {"cost|budget|price|invoice|money|spend|expense|tax",
     R"(This month so far:

| | Planned | Spent |
|:--|--:|--:|
| Travel | €400 | €312 |
| Software | €180 | €196 |
| Food | €250 | €141 |
| **Total** | **€830** | **€649** |

Software is a little over, because one yearly plan was renewed on the 3rd. Everything else looks fine.)"},
    {"plan|steps|how (do|can|to)|organi[sz]e|prepare|checklist|todo|to-do",
     R"(I would go about it like this:

1. **Today:** write down what has to be true at the end, in one sentence.
2. **Tomorrow:** do the riskiest part first, even if it looks ugly.
3. **By Friday:** show it to one person who has never seen it.

- [x] Notes collected
- [ ] First draft
- [ ] Feedback from Maya

Want me to remind you of each step?)"},
    {"summar|notes|meeting|minutes|recap",
     R"(### In short

The launch stays on **Thursday**. Two things are open:

- Tomás checks the release notes
- Inês sends the final samples

> “If sign-ups hold for a day, we are ready.” (Maya)

I can send this to everybody who was there.)"},
    {"write|draft|e-?mail|letter|reply|text",
     R"(Here is a draft:

> Hi Oskar,
>
> thank you for the quick answer. Thursday suits us well; we’ll bring the samples and two questions.
>
> Until then,
> Elis

It is *friendly* and short. I can make it more formal if you like.)"},
    {"recipe|cook|dinner|eat|lunch",
     R"(With what you usually have at home: **lemon pasta**, ready in 15 minutes.

- 200 g spaghetti
- 1 lemon, juice and zest
- 40 g butter
- a good handful of parmesan

Melt the butter with the zest, add the juice and a ladle of pasta water, toss everything together. That’s it.)"},
    {"thank|great|perfect|nice|cool", "You’re welcome! I’m here if anything else comes up."},
    {"^(hi|hello|hey|good (morning|evening)|moin)\\b",
     "Hello! What can I do for you? I can look things up, book, write, calculate and keep an eye on your "
     "calendar."}};

/// The answer to all other questions, which lists what people can try.
constexpr auto other = R"(I’m a sample agent, and I answer from a script. These work:

- Is there a train to Hamburg?
- Book it
- Compare them on a page
- Which one should we choose?
- When do I have free time?
- What did we spend this month?)";

} // namespace

QString answerTo(const QString& question) {
    for (const auto& answer : answers)
        if (QRegularExpression(QStringLiteral("\\b(?:%1)").arg(answer.words),
                               QRegularExpression::CaseInsensitiveOption)
                .match(question)
                .hasMatch())
            return answer.text;
    return other;
}

QString answerInCall(size_t time) {
    constexpr const char* answers[]{
        "I had a look: it works, and it takes about an hour. Shall I go ahead?",
        "That’s done. I’ve written it down here, so that you find it later.",
        "Two things are still open. I’ll take care of both, and you’ll hear from me in the morning.",
        "The short answer is yes. I would start small, and look at it again on Friday."};
    return answers[time % std::size(answers)];
}

} // namespace service
