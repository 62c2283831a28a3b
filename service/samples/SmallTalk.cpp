#include "SmallTalk.h"

#include <QStringList>
#include <map>
#include <random>

namespace service {

namespace {

/// Lines of the two people begin with < and >. An empty line ends a conversation, and a word in braces is
/// replaced by one of its `fillings`.
constexpr auto conversations = R"(
< Are you at the office {day}?
> Yes, from ten.
< Perfect, I’ll bring the {thing}.

< Lunch?
> Always. {place}?
< Meet you there at {time}.

> Did you see {film} in the end?
< Last night!
< The first half is slow, but the ending… wow.
> No spoilers please, I’m going with {friend} {day}.
< My lips are sealed 🤐

< Can you send me the notes from this morning?
> Sure, one minute.
> **Notes**
- the new {thing} goes out {day}
- {friend} wants one more round of tests
- budget stays as it is
< You are the best, thank you!

> Train is late again. I’ll be there around {time}.
< No worries, we’ll start without you.
> Save me a coffee ☕️

< I made far too much {food}. Want some?
> What a question.
> Yes.
< Come by at {time}.

> Happy birthday!! 🎉🎂
< Thank you!! How did you remember?
> {friend} has a calendar for everything.
< Of course.

< Do you have the number of the plumber?
> Not here, but {friend} should.
< OK, I’ll ask.

> The build is red. Was that you?
< Hm. Maybe.
< Looking.
< Found it, a missing comma. Give me five minutes.
> Green again 👏

< What was the name of that place near the river?
> {place}?
< Yes! They are open {day}, right?
> I think so, but better call first.

> Question about the {thing}: do we need it in two sizes?
< I would start with one.
< We can always add another later.
> Agreed. Less work, too.

< Guess who I met at {place}.
> Who?
< {friend}! With a dog the size of a pony.
> That must be Bruno. He is lovely.

> Could you water my plants while I’m away next week?
< With pleasure. Same key as always?
> Same key. The fern is thirsty, the cactus is not.
< Noted 🌵

< I can’t find the file for the {thing}.
> It moved. Look in the shared folder under “Current”.
< Got it. Who sorted all this?
> I did, on a rainy Sunday.
< Thank you, past you.

> Are we still meeting {day}?
< Yes! {time} at {place}.
> 👍

< Running late, sorry!
> How late?
< Ten minutes. OK, fifteen.
> I ordered for you: {food}.
< I owe you one.

> Have you finished {book}?
< Two chapters left.
> And?
< I like it more than I thought. The part at the station made me cry on an actual train.
> Ha. Perfect place for it.

< Quick opinion: blue or green for the cover?
> Green.
> Wait, can I see the blue again?
< Too late, green it is 😄

> How did the talk go?
< Better than I feared. Somebody even laughed at the joke.
> The one about the {thing}?
< The one about the {thing}.

< Are you free {day}? I have two tickets.
> To what?
< No idea, {friend} gave them to me. Something with cellos.
> I’m in.

> Could you look over this sentence? “We made the {thing} simpler, so that you can get on with your day.”
< I would drop the comma.
< And maybe say what got simpler.
> Good point. Thanks!

< Is it raining over there?
> Pouring.
< Then I’ll take the tram after all.

> Dentist done. Half of my face is asleep.
< Oh no. Soup tonight?
> Soup for a week.

< Where did you get that lamp in your kitchen?
> Flea market, five euros. {friend} repaired it.
< Of course it’s one of a kind.

> The client said yes!
< Yes to everything?
> To everything except the {thing}.
< I can live with that. Drinks {day}?
> Drinks {day}.

< Tell me honestly: is the new logo too much?
> Honestly? A little.
> The shape is great, but three colours shout at each other.
< That’s what I feared. Back to the drawing board, literally.

> Do you remember how the old export worked?
< Vaguely. You had to run it twice:
```
export --all
export --all --really
```
> You are joking.
< I wish.

< Can I borrow your drill at the weekend?
> Sure. Bring it back with more battery than last time 😇
< Deal.

> Coffee machine is broken.
< This is not a drill?
> This is not a drill.
< Going to {place} then. Usual?
> Usual. You are a hero.

< I’m trying your recipe for {food}. How long in the oven?
> Forty minutes, but check after thirty.
< Looks good, smells better.
> Send a picture!
< Too late, it’s gone 😅

> Is {friend} back from holiday?
< Since yesterday. Very tanned, very relaxed.
> Give it two days.

< Meeting moved to {time}.
> Again?
< Again.
> Fine, then I get to finish the {thing} first.

> My phone fell into the sink.
< Is it alive?
> It’s in a bag of rice, thinking about its life.
> Update: alive!
< What a fighter.

< Do we need a separate page for the {thing}, or is a paragraph enough?
> I would start with a paragraph. If people ask three questions, it gets a page.
< I like that rule.

> Want to run {day} morning?
< How far are we talking?
> To the bridge and back. Slowly.
< Define slowly.
> We can talk the whole way.
< OK, in.

< The neighbours are practising the trumpet.
> Any good?
< They have great ambition.

> I left my scarf at yours, I think.
< Red one? It’s on the chair.
> That’s it. I’ll pick it up {day}.

< Have you tried the new bakery next to {place}?
> Not yet. Worth it?
< The cinnamon rolls are a religious experience.
> Say no more.

> Last week’s numbers are in: sign-ups up 12%, cancellations flat.
< Nice! What happened on Wednesday?
> {friend}’s article.
< We should send flowers.

< Can you take my shift {day}? Family thing.
> Of course. Everything all right?
< Yes, all good. My aunt turns ninety.
> Ninety! Congratulations to her.

> I finally cleaned up my inbox.
< How many?
> 4,112.
< And how do you feel?
> Light. Empty. A little lost.

< Do you still have that spare monitor?
> In the cellar, I’ll check if it works.
> It does! One dead pixel, hardly visible.
< I’ll name the pixel.

> Good luck today! 🍀
< Thank you, I’m so nervous.
> You know this better than anyone in that room.
< Done. I think it went well!
> Knew it.

< What are you reading at the moment?
> {book}. {friend} lent it to me.
< Is it the one with the lighthouse?
> That’s the sequel.

> Could we talk about the {thing} for ten minutes?
< Sure, now or at {time}?
> {time} is fine. Nothing bad, I just want a second pair of eyes.

< The cat next door has moved in with us, apparently.
> Does the cat have a name?
< We call her Boss.
> Makes sense.

> Which train are you taking {day}?
< The one at {time}. Carriage 7.
> Booked, right across from you. Bringing cards.
< I will lose with dignity.

< Did the parcel arrive?
> Yes! It’s beautiful. You really didn’t have to.
< I really wanted to.

> Typo on the front page: “sing up”.
< Oh dear. Fixing.
< Fixed. Although I like the idea.
> A choir for every new user.

< How do you say “I would like a table for two” in Portuguese?
> Ask Inês, she’ll even tell you where.
< Good idea.

> I’m at the shop. Do we need anything?
< Milk, lemons, something sweet.
> How sweet?
< It has been a long day.
> Understood.

< New idea for the demo: we skip the slides and just show it.
> Brave.
> I like it. What if the network is down?
< Then we show the slides.

> Do you know a good place to sit and write?
< {place}, upstairs. Nobody goes upstairs.
> Found it. Nobody is here. Perfect.

< I think I left the window open at the office.
> I’m still here, closing it now.
< Thank you! Go home!
> In a minute 🙃

> Five things we learned this week:
1. Ask earlier
2. Write less
3. Test on the slow computer
4. {friend} is always right about dates
5. Never deploy hungry
< Framing number five.

< Look at that sky!
> On my way to the roof.
< Everyone is here already.

> The {thing} is ready for you to try.
< On it.
< Works for me! Only the second button felt slow.
> Thanks, I’ll look at that first thing tomorrow.

< Could you explain the new holiday rules to me like I’m five?
> You can keep five days for next year. The rest is gone in March.
< So I should go somewhere.
> You should go somewhere.

> Weekend plans?
< Sleep. {food}. More sleep.
> Room for a walk somewhere in there?
< Between the sleeps.

< I have a small favour to ask.
> Yes.
< You don’t know what it is yet.
> Still yes.
< Can you feed Boss {day}?
> Easiest yes of my life.

> I just walked into a glass door. In front of everyone.
< Are you OK??
> Only my pride.
< It will heal. People forget.
< I won’t, but people will.

< Do you have {friend}’s address? I want to send a card.
> Gartenstraße 14, second floor. The bell says “Please knock”.
< That is so {friend}.

> Thank you for yesterday. I needed that.
< Any time. Really.

< It works!!!
> What works?
< EVERYTHING
> Screenshot it before it changes its mind.

> Can we move our call? I’m stuck in traffic.
< Sure. {time}?
> Perfect, thanks.

< I bought a plant. Its label says “impossible to kill”.
> That sounds like a challenge.
< Day 3: it doesn’t look great.
)";

const std::map<QString, QStringList> fillings{
    {"day",
     {"on Monday", "on Tuesday", "on Wednesday", "on Thursday", "on Friday", "on Saturday", "tomorrow"}},
    {"time", {"9:30", "10:15", "noon", "12:30", "one", "half past two", "4 pm", "six", "7:30"}},
    {"place",
     {"Café Linden", "the noodle bar", "Mercado", "the old harbour", "Nono’s", "the library", "Brot & Butter",
      "the corner café", "Sol e Mar", "the botanical garden"}},
    {"food",
     {"lasagne", "lentil soup", "curry", "dumplings", "pancakes", "ramen", "plum cake", "paella",
      "mushroom risotto"}},
    {"film",
     {"the one with the submarine", "that space film", "the documentary about bees", "the new musical",
      "the heist film", "the film from the festival"}},
    {"book",
     {"the lighthouse novel", "the book about maps", "the thick one about whales", "the detective story",
      "that essay on boredom"}},
    {"friend", {"Tomás", "Inês", "Oskar", "Hana", "Nora", "Paul", "Lena", "Amir"}},
    {"thing",
     {"prototype", "newsletter", "settings page", "price list", "welcome tour", "poster", "onboarding",
      "photo wall", "release", "search", "calendar", "invitation"}}};

using Conversation = std::vector<Line>;

std::vector<Conversation> parsed() {
    std::vector<Conversation> all(1);
    for (const auto& line : QString::fromUtf8(conversations).trimmed().split('\n')) {
        if (line.isEmpty())
            all.emplace_back();
        else if (line.startsWith("< ") || line.startsWith("> "))
            all.back().push_back({line.front() == '<', line.mid(2), all.back().empty()});
        else
            all.back().back().text += '\n' + line;
    }
    return all;
}

} // namespace

std::vector<Line> smallTalk(size_t minimum) {
    const auto all = parsed();
    std::mt19937 random(7);
    const auto below = [&](qsizetype limit) { return qsizetype(random() % limit); };
    std::vector<size_t> order;
    std::vector<Line> talk;
    while (talk.size() < minimum) {
        // Use every conversation once before repeating any.
        if (order.empty())
            for (size_t index = 0; index < all.size(); ++index)
                order.insert(order.begin() + below(order.size() + 1), index);
        std::map<QString, QString> chosen;
        for (const auto& [name, words] : fillings)
            chosen['{' + name + '}'] = words[below(words.size())];
        const bool isSwapped = below(2) == 0;
        for (auto line : all[order.back()]) {
            for (const auto& [name, word] : chosen)
                line.text.replace(name, word);
            line.text.front() = line.text.front().toUpper();
            line.isFirst ^= isSwapped;
            talk.push_back(line);
        }
        order.pop_back();
    }
    return talk;
}

} // namespace service
