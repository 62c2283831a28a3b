#include "PhotoTextSelection.h"

#include "Clipboard.h"
#include "Clock.h"
#include "MediaPreviews.h"

#include <QtMath>

namespace {

/// Photos that are only shown for a moment aren't read.
constexpr auto delay = 220ms;
constexpr QSize readable(4096, 4096);

double distance(const QRectF& place, const QPointF& point) {
    const double aside = std::max({place.left() - point.x(), 0.0, point.x() - place.right()});
    const double above = std::max({place.top() - point.y(), 0.0, point.y() - place.bottom()});
    // Prefer words in the same line to those above and below.
    return std::hypot(aside, 3 * above);
}

} // namespace

PhotoTextSelection::PhotoTextSelection() {
    conversation.onChange(this, &PhotoTextSelection::restart);
    media.onChange(this, &PhotoTextSelection::restart);
    loaded.onChange(this, &PhotoTextSelection::restart);
}

PhotoTextSelection::~PhotoTextSelection() = default;

void PhotoTextSelection::restart() {
    reading.reset();
    if (conversation.value() && loaded && !media.value().isMissing())
        reading = scope.start(read());
}

Task<> PhotoTextSelection::read() {
    const auto chat = conversation->shared_from_this();
    const auto photo = media.value();
    co_await sleepFor(delay);
    QImage picture;
    try {
        picture = co_await chat->get<MediaPreviews>().original(photo, {readable});
    } catch (const std::exception&) {
        co_return; // the photo's view shows the error
    }
    setWords(picture.size(), co_await readPhotoText(picture));
}

void PhotoTextSelection::setWords(const QSizeF& photo, std::vector<PhotoWord> found) {
    words = std::move(found);
    const double height = photo.height() / photo.width();
    for (auto& word : words)
        word.place = {word.place.x(), word.place.y() * height, word.place.width(),
                      word.place.height() * height};
    findLines();
    select(std::nullopt);
    text = joined(words);
}

void PhotoTextSelection::findLines() {
    lines.clear();
    for (size_t word = 0; word < words.size(); ++word) {
        if (lines.empty() || words[word].gap == u"\n")
            lines.push_back({word, word});
        lines.back().last = word;
    }
    // The slope of a single word is unknown. Use that of the other lines.
    std::vector<double> slopes;
    for (auto& line : lines) {
        const auto way = middle(line.last) - middle(line.first);
        if (line.first == line.last)
            continue;
        line.angle = std::atan2(way.y(), way.x());
        slopes.push_back(line.angle);
    }
    std::ranges::sort(slopes);
    for (auto& line : lines) {
        if (line.first == line.last && !slopes.empty())
            line.angle = slopes[slopes.size() / 2];
        for (size_t word = line.first; word <= line.last; ++word) {
            const auto box = words[word].place.size();
            // A box around sloping letters is higher than they are.
            const double letters = box.height() - box.width() * std::abs(std::tan(line.angle));
            line.height = std::max({line.height, letters, box.height() / 2});
        }
    }
}

size_t PhotoTextSelection::nearest(const QPointF& place) const {
    const auto found = std::ranges::min_element(
        words, {}, [&](const PhotoWord& word) { return distance(word.place, place); });
    return size_t(found - words.begin());
}

bool PhotoTextSelection::isText(const QPointF& place) const {
    return std::ranges::any_of(words, [&](const PhotoWord& word) {
        const double around = word.place.height() / 4;
        return word.place.adjusted(-around, -around, around, around).contains(place);
    });
}

void PhotoTextSelection::begin(const QPointF& place) {
    clear();
    if (!words.empty())
        start = nearest(place);
}

void PhotoTextSelection::extend(const QPointF& place) {
    if (words.empty())
        return;
    const auto end = nearest(place);
    select(Range{std::min(start, end), std::max(start, end)});
}

void PhotoTextSelection::selectWord(const QPointF& place) {
    begin(place);
    extend(place);
}

void PhotoTextSelection::selectAll() {
    if (!words.empty())
        select(Range{0, words.size() - 1});
}

void PhotoTextSelection::clear() {
    select(std::nullopt);
}

QString PhotoTextSelection::selected() const {
    return chosen ? joined({words.begin() + qsizetype(chosen->first),
                            words.begin() + qsizetype(chosen->last) + 1})
                  : QString();
}

void PhotoTextSelection::copy() const {
    if (chosen)
        Clipboard().copy(selected());
}

void PhotoTextSelection::select(std::optional<Range> range) {
    chosen = range;
    bars = range ? barsOf(*range) : QVariantList();
}

QVariantList PhotoTextSelection::barsOf(const Range& range) const {
    struct Bar {
        QPointF middle;
        double width;
        double angle;
        double above;
        double below;
    };
    std::vector<Bar> found;
    for (const auto& line : lines) {
        const auto first = std::max(line.first, range.first);
        const auto last = std::min(line.last, range.last);
        if (first > last || line.last < range.first)
            continue;
        const QPointF along(std::cos(line.angle), std::sin(line.angle));
        const auto from = middle(first) - along * words[first].place.width() / 2;
        const auto to = middle(last) + along * words[last].place.width() / 2;
        const auto way = to - from;
        Bar bar{(from + to) / 2, std::hypot(way.x(), way.y()), line.angle, line.height * 0.7,
                line.height * 0.7};
        if (!found.empty()) {
            // Let the bars of adjacent lines touch each other.
            auto& before = found.back();
            const auto step = bar.middle - before.middle;
            const double apart = std::abs(step.y() * along.x() - step.x() * along.y());
            if (apart < 2.5 * line.height)
                before.below = bar.above = apart / 2;
        }
        found.push_back(bar);
    }
    QVariantList result;
    for (const auto& bar : found) {
        const double ends = (bar.above + bar.below) / 10;
        const QPointF down(-std::sin(bar.angle), std::cos(bar.angle));
        const auto middle = bar.middle + down * (bar.below - bar.above) / 2;
        result.append(QVariantMap{{"x", middle.x()},
                                  {"y", middle.y()},
                                  {"width", bar.width + 2 * ends},
                                  {"height", bar.above + bar.below},
                                  {"angle", qRadiansToDegrees(bar.angle)}});
    }
    return result;
}

#include "moc_PhotoTextSelection.cpp"
