#include "game/net/processcmd.h"

#include <algorithm>

namespace solvane {

bool ProcessCmd::ProcessServerCMD(int id, const std::string& body) {
    auto reader = readers_.find(id);
    return reader == readers_.end() || reader->second(body);
}

// Somebody wants its answer: of a change until what has come of it is known.
static bool isOpen(const Question& question) {
    return question.change ? !question.change->isResynced() : question.isAwaited();
}

// The question that an answer belongs to; none when nobody has asked, or when it is no longer to be booked.
//
// A server answers in the order in which it was asked: an answer is as old as the oldest question that is still listed.
// But one may have been lost, or be so late that its asker has gone. So where somebody else waits for one of the same
// kind, it can't be told whose this is. What may be repeated is asked again, and listed again. Of changes only one can
// be open then: it takes the answer, but stays unsure until what it may have changed has been asked for.
Ref<Question> ProcessCmd::take(int id, const void* answer) {
    std::vector<Ref<Question>>& asked = asked_[id];
    const auto fits = [&](const Ref<Question>& question) { return question->fits(answer); };
    const auto first = std::ranges::find_if(asked, fits);
    if (first == asked.end()) return nullptr;
    Ref<Question> found = *first;
    const auto after = asked.erase(first);
    const auto next = std::find_if(after, asked.end(), [&](const Ref<Question>& question) {
        return !isOpen(*found) && isOpen(*question) && fits(question);
    });
    if (next != asked.end()) {
        Ref<Question> waiting = *next;
        if (waiting->change) {
            asked.erase(next);
            PendingChanges::instance().lost(waiting->change);
            return waiting;
        }
        repeat_(waiting->id, waiting->body);
        asked.push_back(waiting);
        return nullptr;
    }
    if (found->change && !PendingChanges::instance().answered(found->change)) return nullptr;
    return found;
}

bool ProcessCmd::owes(int id) const {
    const auto asked = asked_.find(id);
    return asked != asked_.end() && !asked->second.empty();
}

void ProcessCmd::lose(const Question& question) {
    if (question.change) PendingChanges::instance().lost(question.change);
    question.lost();
}

void ProcessCmd::loseQuestions() {
    for (const auto& [id, asked] : std::exchange(asked_, {})) {
        for (const Ref<Question>& question : asked) lose(*question);
    }
}

void ProcessCmd::forgetQuestions() {
    forget(nullptr);
    loseQuestions();
}

void ProcessCmd::loseQuestion(int id) {
    std::vector<Ref<Question>>& asked = asked_[id];
    if (asked.empty()) return;
    const Ref<Question> question = asked.front();
    asked.erase(asked.begin());
    lose(*question);
}

void ProcessCmd::bind(int id, bool once, Ref<Bound> callback) {
    std::vector<Ref<Bound>>& list = (once ? once_ : always_)[id];
    std::erase_if(list, [](const Ref<Bound>& b) { return !b->alive(); });
    bool there = std::any_of(list.begin(), list.end(), [&](const Ref<Bound>& b) { return b->id() == callback->id(); });
    if (once || !there) list.push_back(std::move(callback));
}

void ProcessCmd::callBound(int id, const void* message) {
    // Once-callbacks that are bound meanwhile are called in the same round.
    for (auto list = once_.find(id); list != once_.end() && !list->second.empty(); list = once_.find(id)) {
        Ref<Bound> first = std::move(list->second.front());
        list->second.erase(list->second.begin());
        first->call(message);
    }
    auto list = always_.find(id);
    if (list == always_.end()) return;
    std::vector<Ref<Bound>> now = list->second;
    for (const Ref<Bound>& bound : now) bound->call(message);
}

void ProcessCmd::disposeFunAll() {
    forgetQuestions();
    once_.clear();
    always_.clear();
}

void ProcessCmd::forget(const Owner* asker) {
    for (const auto& [id, asked] : asked_) {
        for (const Ref<Question>& question : asked) question->isForgotten |= !asker || question->asker() == asker;
    }
}

void ProcessCmd::disposeFun(const Owner* owner) {
    forget(owner);
    for (Bindings* all : {&once_, &always_}) {
        for (auto& [id, list] : *all) std::erase_if(list, [&](const Ref<Bound>& b) { return b->id().owner == owner; });
    }
}

int ProcessCmd::bindings() const {
    int n = 0;
    for (const Bindings* all : {&once_, &always_}) {
        for (const auto& [id, list] : *all) {
            n += static_cast<int>(
                std::count_if(list.begin(), list.end(), [](const Ref<Bound>& b) { return b->alive(); }));
        }
    }
    for (const auto& [id, asked] : asked_) n += static_cast<int>(std::ranges::count_if(asked, &Question::isAwaited));
    return n;
}

}  // namespace solvane
