/** Those of `textMessages` that come with the login page. */
export const firstTexts = {
  messageTitle: {
    ohSnapTitle: 'Notice',
    errorTitle: 'Please note',
    alert: 'Alert',
    sorry: 'Sorry',
    failureTitle: 'Failed',
    badRequest: 'Request not accepted',
    error: 'Error',
    loginFail: 'Unable to continue',
  },
  messageSubject: {
    networkError: 'Check your network connection and try again.',
    servicefail: 'Unable to connect. Please try again.',
    pfIndexBlank: 'Please enter your PF index.',
    employeeCodeBlank: 'Please enter your employee code.',
    companyCodeBlank: 'Please enter your company code.',
    proxyLoginCodeBlank: 'Please enter the proxy employee code.',
    passwordBlank: 'Please enter your password.',
    loginErrorMessage: 'Please check your login details and try again.',
  },
  messages: {
    tokenFetchError: 'Unable to confirm your login. Please try again.',
    sslPinningFailMessage: 'This connection is not secure, so nothing was sent. Please try another network.',
  },
  messageButton: {
    retry: 'Retry',
    cancel: 'Cancel',
    ok: 'Ok',
    yes: 'Yes',
    no: 'No',
    okay: 'Okay',
    add: 'Add',
  },
} as const
