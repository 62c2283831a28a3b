#include "Turning.h"

#include <QBasicTimer>
#include <QSet>

class Turning::Steps : public QObject {
public:
    static Steps& shared() {
        static Steps steps;
        return steps;
    }

    void follow(Turning* turning) {
        followers.insert(turning);
        if (!timer.isActive())
            timer.start(interval, this);
    }
    void leave(Turning* turning) {
        if (followers.remove(turning) && followers.isEmpty())
            timer.stop();
    }

private:
    static constexpr int interval = 80; // ms
    static constexpr int step = 30;

    void timerEvent(QTimerEvent*) override {
        angle = (angle + step) % 720;
        for (auto* const turning : QSet(followers))
            turning->angle = angle;
    }

    QBasicTimer timer;
    QSet<Turning*> followers;
    int angle = 0;
};

Turning::Turning() {
    change = running.addNotifier([this] {
        if (running)
            Steps::shared().follow(this);
        else
            Steps::shared().leave(this);
    });
}

Turning::~Turning() {
    Steps::shared().leave(this);
}

#include "moc_Turning.cpp"
