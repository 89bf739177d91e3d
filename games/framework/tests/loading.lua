-- The loading page covers a change of pages, however often and how fast it is asked for.
start { page = "LoginPage" }
wait("Guest")
for _ = 1, 2 do
    change_page("LoginPage", false, false)
    wait(0.1)
    change_page("LoginPage", false, false)  -- a second tap
    wait(0.35)
    expect_visible("LoadingPage/Text")
    expect(not visible("LoadingPage/Big"))   -- There is no game.
    wait_gone("LoadingPage", 3)
    expect(count("LoginPage"), 1)
    wait("Guest")
end

-- What is asked for meanwhile follows.
change_page("LoginPage", true, false)
wait(0.2)
change_page("StartPage", false, false)
wait(function() return visible("StartPage") and not visible("LoadingPage") end, 5)
expect(count("LoginPage"), 0)
