#include "SpinnerRotation.h"

#include <QBasicTimer>
#include <QSet>

class SpinnerRotation::Steps : public QObject {
public:
    static Steps& shared() {
        static Steps steps;
        return steps;
    }

    void follow(SpinnerRotation* turning) {
        followers.insert(turning);
        if (!timer.isActive())
            timer.start(interval, this);
    }
    void leave(SpinnerRotation* turning) {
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
    QSet<SpinnerRotation*> followers;
    int angle = 0;
};

SpinnerRotation::SpinnerRotation() {
    running.onChange(this, [this] {
        if (running)
            Steps::shared().follow(this);
        else
            Steps::shared().leave(this);
    });
}

SpinnerRotation::~SpinnerRotation() {
    Steps::shared().leave(this);
}

#include "moc_SpinnerRotation.cpp"
