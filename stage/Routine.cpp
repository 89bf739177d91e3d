#include "stage/Log.h"
#include "stage/Object.h"
#include "stage/Scene.h"
#include <memory>

// A started routine: a stack of frames, of which the innermost runs or waits.
struct Strand {
    Ref<Component> host;
    uint32_t era; // Of the host's object; it grows when the object is hidden.
    uint32_t age = 1;
    Routine::Promise *outermost = nullptr, *innermost = nullptr;
    bool isRunning = false, isStopped = false;
    std::exception_ptr* failure = nullptr; // Where it goes; none: into the log

    void Begin(Routine routine);
    void Go();
    bool IsDue() const;
    double Rest() const;              // the real seconds until it is due, as far as that is known
    void End(Routine::Promise* from); // ends this frame and all that it waits for
    void EndOrphans();                // frames whose object is gone
    bool IsOver() const { return !innermost; }
    bool MustEnd() const;
};

static Strand* current = nullptr;                    // the one that runs now
static std::vector<std::unique_ptr<Strand>> strands; // by place; kept for use again
static std::vector<uint32_t> order, freePlaces;      // order: in which they were started

static constexpr size_t step = 64, sizes = 32;
static void* freeFrames[sizes];

void* Routine::Promise::operator new(size_t size)
{
    const size_t group = (size + step - 1) / step;
    if (group >= sizes)
        return ::operator new(size);
    void*& first = freeFrames[group];
    if (!first)
        return ::operator new(group* step);
    return std::exchange(first, *static_cast<void**>(first));
}

void Routine::Promise::operator delete(void* frame, size_t size)
{
    const size_t group = (size + step - 1) / step;
    if (group >= sizes)
        return ::operator delete(frame);
    *static_cast<void**>(frame) = freeFrames[group];
    freeFrames[group] = frame;
}

Routine::~Routine()
{
    if (handle)
        handle.destroy();
}

Routine::Promise::Resume Routine::Promise::await_transform(Routine& routine)
{
    inner = &std::exchange(routine.handle, nullptr).promise();
    inner->outer = this;
    waitsFor = None;
    return { this };
}

bool Strand::MustEnd() const
{
    const Component* component = host.Get();
    return isStopped || !component || component->object->Era() != era;
}

bool Strand::IsDue() const
{
    const Routine::Promise& wait = *innermost;
    using P = Routine::Promise;
    if (wait.waitsFor == P::FrameEnd)
        return false;
    if (wait.since == Clock::frame)
        return false;
    switch (wait.waitsFor) {
    case P::Time:
        return Clock::now >= wait.until - 1e-6; // Frame times are sums of floats.
    case P::RealTime:
        return Clock::real >= wait.until - 1e-6;
    case P::Answer:
        return wait.isDone(wait.what);
    default:
        return true;
    }
}

double Strand::Rest() const
{
    if (IsOver() || MustEnd() || !innermost->self)
        return 0;
    if (innermost->waitsFor == Routine::Promise::RealTime)
        return innermost->until - Clock::real;
    if (innermost->waitsFor != Routine::Promise::Time)
        return 0;
    return Clock::scale > 0 ? (innermost->until - Clock::now) / double(Clock::scale) : HUGE_VAL;
}

void Strand::End(Routine::Promise* from)
{
    while (innermost) {
        Routine::Promise* frame = innermost;
        innermost = frame->outer;
        Routine::Handle::from_promise(*frame).destroy();
        if (innermost)
            innermost->inner = nullptr;
        if (frame == from)
            break;
    }
}

// Runs until the innermost frame waits for something of the next frames, or all have ended.
void Strand::Go()
{
    isRunning = true;
    Strand* const before = std::exchange(current, this);
    while (innermost && !MustEnd()) {
        Routine::Promise* frame = innermost;
        if (!frame->self) {
            End(frame);
            continue;
        }
        const Routine::Handle handle = Routine::Handle::from_promise(*frame);
        handle.resume();
        if (handle.done()) {
            std::exception_ptr failure = frame->failure;
            End(frame);
            if (!failure)
                continue;
            if (innermost) {
                innermost->innerFailure = failure;
                continue;
            }
            if (this->failure) {
                *this->failure = failure;
                continue;
            }
            try {
                std::rethrow_exception(failure);
            } catch (...) {
                LogCaught(host.Get());
            }
        } else if (frame->inner) {
            innermost = frame->inner;
            while (innermost->inner) // It had begun before, and waits.
                innermost = innermost->inner;
            if (innermost->waitsFor != Routine::Promise::None)
                break;
        } else {
            break;
        }
    }
    current = before;
    isRunning = false;
    if (innermost && MustEnd())
        End(nullptr);
}

void Strand::EndOrphans()
{
    if (isRunning)
        return;
    for (Routine::Promise* frame = innermost; frame;) {
        Routine::Promise* outer = frame->outer;
        if (!frame->self) {
            End(frame);
            if (innermost)
                innermost->Wait(Routine::Promise::Frame);
        }
        frame = outer;
    }
}

static void Free(uint32_t place)
{
    ++strands[place]->age;
    freePlaces.push_back(place);
}

void Strand::Begin(Routine routine)
{
    innermost = &std::exchange(routine.handle, nullptr).promise();
    Go();
}

static RoutineRef StartOn(Component* host, Routine routine, std::exception_ptr* failure)
{
    if (freePlaces.empty()) {
        freePlaces.push_back(uint32_t(strands.size()));
        strands.push_back(std::make_unique<Strand>());
    }
    const uint32_t place = freePlaces.back();
    freePlaces.pop_back();
    Strand& strand = *strands[place];
    strand.host = host;
    strand.era = host->object->Era();
    strand.isStopped = false;
    strand.failure = failure;
    const RoutineRef ref { place, strand.age };
    order.push_back(place);
    strand.Begin(std::move(routine));
    strand.failure = nullptr;
    return ref;
}

RoutineRef Component::Start(Routine routine)
{
    if (IsGone())
        return {};
    if (!object->IsShown()) { // Nothing begins on what is hidden: it would never end.
        WriteLog(LogKind::Warning, "it is hidden, so nothing was started: " + NameOf(*this));
        return {};
    }
    return StartOn(this, std::move(routine), nullptr);
}

RoutineRef Routines::Begin(Routine part)
{
    if (!current || current->MustEnd())
        return {};
    std::exception_ptr failure;
    const RoutineRef begun = StartOn(current->host.Get(), std::move(part), &failure);
    if (failure)
        std::rethrow_exception(failure);
    return begun;
}

static Strand* StrandOf(RoutineRef ref)
{
    return ref.place < strands.size() && strands[ref.place]->age == ref.age ? strands[ref.place].get() : nullptr;
}

// Its frames go over to whom they are a part of.
Routine::Promise::Resume Routine::Promise::await_transform(RoutineRef& begun)
{
    Strand* strand = StrandOf(begun);
    if (!strand || strand->IsOver() || strand->isRunning)
        return Wait(Frame);
    inner = std::exchange(strand->innermost, nullptr);
    while (inner->outer)
        inner = inner->outer;
    inner->outer = this;
    waitsFor = None;
    return { this };
}

bool RoutineRef::IsRunning() const
{
    const Strand* strand = StrandOf(*this);
    return strand && !strand->IsOver() && !strand->MustEnd();
}

void Component::Stop(RoutineRef routine)
{
    if (Strand* strand = StrandOf(routine))
        strand->isStopped = true;
}

void Component::StopAll()
{
    for (const uint32_t place : order)
        if (strands[place]->host.Raw() == this)
            strands[place]->isStopped = true;
}

static void RunDue(bool isEndOfFrame)
{
    for (size_t i = 0, count = order.size(); i < count; ++i) {
        Strand& strand = *strands[order[i]];
        if (strand.IsOver() || strand.isRunning)
            continue;
        if (strand.MustEnd() || !strand.innermost->self) {
            strand.Go(); // ends what must end, and goes on above it
            continue;
        }
        if (!isEndOfFrame && strand.innermost->waitsFor != Routine::Promise::RealTime
            && Scene::IsHeld(strand.host.Get())) {
            strand.innermost->until += Clock::step;
            continue;
        }
        try {
            if (isEndOfFrame ? strand.innermost->waitsFor == Routine::Promise::FrameEnd : strand.IsDue())
                strand.Go();
        } catch (...) { // The question itself failed: it would fail for ever.
            LogCaught(strand.host.Get());
            strand.End(nullptr);
        }
    }
}

double Routines::Rest()
{
    double rest = HUGE_VAL;
    for (const uint32_t place : order)
        rest = std::min(rest, strands[place]->Rest());
    return rest;
}

void Routines::Run() { RunDue(false); }
void Routines::RunEndOfFrame() { RunDue(true); }

bool Routines::AwaitEndOfFrame()
{
    return std::ranges::any_of(order, [](uint32_t place) {
        return !strands[place]->IsOver() && strands[place]->innermost->waitsFor == Routine::Promise::FrameEnd;
    });
}

void Routines::Tidy()
{
    size_t kept = 0;
    for (size_t i = 0; i < order.size(); ++i) { // Ends may start others: they are added at the end of the list.
        const uint32_t place = order[i];
        Strand& strand = *strands[place];
        if (!strand.isRunning && strand.MustEnd())
            strand.End(nullptr);
        strand.EndOrphans();
        if (strand.IsOver() && !strand.isRunning)
            Free(place);
        else
            order[kept++] = place;
    }
    order.resize(kept);
}
