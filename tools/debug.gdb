# For ./play --debug: runs the program. When it crashes, the way there is shown, and questions can be asked.
set confirm off
set print thread-events off
run
if !$_isvoid($_exitcode)
  quit $_exitcode
end
backtrace
