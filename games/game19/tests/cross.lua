-- The cross on a house that got a wrong train is gone before the next one comes: that may live there.
go_home()
enter_level(19, 3)
wait("House/Wrong", 30) -- Nobody has turned a switch.
wait_gone("House/Wrong", 1.5)
