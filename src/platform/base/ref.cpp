#include "platform/base/ref.h"

namespace solvane {

static thread_local ReleasePool* innermost = nullptr;

void RefCounted::release() const {
    if (--refs_ > 0) return;
    if (innermost) {
        if (!std::exchange(waiting_, true)) innermost->waiting_.push_back(this);
    } else {
        refs_ = 1;  // its destructor may hold it once more for a moment, as dispose() does
        delete this;
    }
}

ReleasePool::ReleasePool() : outer_(innermost) { innermost = this; }

ReleasePool::~ReleasePool() {
    while (!waiting_.empty()) {
        std::vector<const RefCounted*> batch;
        batch.swap(waiting_);
        for (const RefCounted* object : batch) {
            object->waiting_ = false;
            if (object->refs_ > 0) continue;  // taken up again by a later Ref
            object->refs_ = 1;                // as in release()
            delete object;
        }
    }
    innermost = outer_;
}

}  // namespace solvane
