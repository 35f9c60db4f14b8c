#pragma once

#include <functional>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/data/BackgroundSync.h"

namespace kit {

// Repeats `work` in a child process, and kills the process `microseconds` after the first repetition has finished.
inline void KillWhile(const std::function<void()>& work, int microseconds) {
    int pipeEnds[2];
    ASSERT_EQ(pipe(pipeEnds), 0);
    engine::BackgroundSync::Finish();  // its lock must be free in the child
    const pid_t child = fork();
    ASSERT_GE(child, 0);
    if (child == 0)
        for (char done = 0;; done = 1) {
            work();
            if (!done && write(pipeEnds[1], &done, 1) != 1) _exit(1);
        }
    close(pipeEnds[1]);
    char done = 0;
    EXPECT_EQ(read(pipeEnds[0], &done, 1), 1);
    close(pipeEnds[0]);
    usleep(static_cast<useconds_t>(microseconds));
    kill(child, SIGKILL);
    int status = 0;
    waitpid(child, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status));
}

}  // namespace kit
