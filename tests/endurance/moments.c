// Preloaded into the game, it copies $MOMENTS/data to $MOMENTS/moment-1, -2, ... before each file that the game
// replaces or removes: what a kill would leave just then. It begins once there is a file $MOMENTS/begin.
#define _GNU_SOURCE
#include <dlfcn.h>
#include <pthread.h>
#include <stdio.h>
#include <stdlib.h>

static pthread_mutex_t turn = PTHREAD_MUTEX_INITIALIZER;

static void keep_moment(void) {
  char command[200];
  static int count;
  snprintf(command, sizeof command,
           "unset LD_PRELOAD; cd \"$MOMENTS\" || exit; if [ -e begin ]; then cp -r data moment-%d; fi", ++count);
  if (system(command) != 0) abort();
}

int rename(const char* from, const char* to) {
  pthread_mutex_lock(&turn);
  keep_moment();
  const int result = ((int (*)(const char*, const char*))dlsym(RTLD_NEXT, "rename"))(from, to);
  pthread_mutex_unlock(&turn);
  return result;
}

int remove(const char* path) {
  pthread_mutex_lock(&turn);
  keep_moment();
  const int result = ((int (*)(const char*))dlsym(RTLD_NEXT, "remove"))(path);
  pthread_mutex_unlock(&turn);
  return result;
}
